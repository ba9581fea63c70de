/*
 * Takes uploaded files, tells their kind from their content and keeps them in the platform's files
 * map. Both upload routes share one handler, which answers with the stored path and its full
 * address.
 */
import { daysAgo } from '../random'
import { answersAt, originOf, refuse, text } from '../routes'
import type { Area, OpenCall } from '../routes'

/** What a file really is stands in its first bytes. */
const kinds: { type: string; extension: string; starts: RegExp; most: number }[] = [
  { type: 'image/jpeg', extension: 'jpg', starts: /^\xff\xd8\xff/, most: 10 },
  { type: 'image/png', extension: 'png', starts: /^\x89PNG/, most: 10 },
  { type: 'image/gif', extension: 'gif', starts: /^GIF8/, most: 10 },
  { type: 'video/mp4', extension: 'mp4', starts: /^....ftyp/s, most: 100 },
]

function store({ platform, query, headers, file }: OpenCall) {
  if (!file) refuse('请选择要上传的文件')
  // Latin-1 turns each byte into one character, so the patterns can test raw bytes; 'ftyp' is
  // looked for after the first four.
  const start = file.bytes.subarray(0, 12).toString('latin1')
  const wanted = text(query.type) || 'image'
  // The wanted type is a prefix: 'image' allows jpg, png and gif.
  const kind = kinds.find(one => one.type.startsWith(wanted) && one.starts.test(start))
  if (!kind) refuse(wanted === 'video' ? '仅支持上传 mp4 格式的视频' : '仅支持上传 jpg、png、gif 格式的图片')
  if (file.bytes.length > kind.most * 1024 * 1024) refuse(`文件不能超过 ${kind.most}MB`)
  // Numbered by the count of stored files: after 4 files a png ends in /5.png.
  const path = `${wanted}s/${daysAgo(0).replaceAll('-', '/')}/${platform.files.size + 1}.${kind.extension}`
  platform.files.set(path, { type: kind.type, bytes: file.bytes, name: file.name })
  return { data: { path, url: `${attachmentRoot(headers)}${path}` } }
}

/** The address under which stored files are served. */
export const attachmentRoot = (headers: OpenCall['headers']) => `${originOf(headers)}/attachment/`

export const attachment: Area = {
  signedIn: [answersAt('POST /utility/attachment/upload', store)],
  /** for a store that registers itself */
  open: [answersAt('POST /utility/attachment/mobile/upload-store-file', store)],
}
