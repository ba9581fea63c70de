import type { Reply } from '@/api/endpoint'
import { http } from '@/platform/http'
import { pickerOpens, pickFiles, shrinkImage } from '@/platform/media'
import type { MediaKind } from '@/platform/preview'
import { getGlobalStore } from '@/store'
import { failureText, hideLoading, showLoading as showIndicator, showModal, showToast, withCover } from '../feedback'
import { fullUrl, transportFailure } from '../request'
import { askCamera, askPermissions } from './authorizeUtils'

export interface StoredFile {
  /** relative to the attachment root, for records */
  path: string
  /** absolute, for showing it and for services that read it */
  url: string
}

export type UploadReply = Reply<{ data: StoredFile }>

function headers(): Record<string, string> {
  const store = getGlobalStore()
  const shopId = String(store.shopId || '')
  return {
    'session-id': store.sessionId,
    'client-type': 'assistant',
    'x-requested-with': 'XMLHttpRequest',
    ...(shopId && { 'shop-id': shopId, Cookie: `shopId=${shopId};` }),
  }
}

/**
 * Stores a file on the platform and answers the server's reply. Without one it answers a failure, which has no text
 * when the phone's storage may not be read.
 */
export async function uploadImage(
  file: File,
  showLoading = true,
  type: MediaKind = 'image',
  identity = '',
  _isOrvt?: number,
  storeFile = false,
  shopId: number | string = '',
): Promise<UploadReply> {
  if (!(await askPermissions('android.permission.READ_EXTERNAL_STORAGE'))) return {}
  const form = new FormData()
  const fields = { type, identity, is_orvt: 1, shop_id: storeFile ? shopId : '' }
  Object.entries(fields).forEach(([name, value]) => form.append(name, String(value)))
  form.append('file', file, file.name)
  if (showLoading) showIndicator('上传中...', false)
  try {
    const { statusCode, data } = await http({
      url: fullUrl(storeFile ? 'utility/attachment/mobile/upload-store-file' : 'utility/attachment/upload'),
      method: 'POST',
      headers: headers(),
      data: form,
      timeout: 60000,
    })
    if (data && typeof data === 'object') return data as UploadReply
    return { message: statusCode === 413 ? '文件太大，无法上传' : '上传失败，请稍后重试' }
  } catch (error) {
    console.error('upload', error)
    return transportFailure(error)
  } finally {
    if (showLoading) hideLoading()
  }
}

export interface PickOptions {
  type?: MediaKind
  count?: number
  /** a photo of this moment, not one from the album */
  camera?: boolean
  /** for photos whose fine detail doesn't matter */
  compress?: boolean
}

/** Asks for the camera and lets the person take or choose files; none when either is declined. */
export async function pickMedia({ type = 'image', count, camera, compress }: PickOptions = {}): Promise<File[]> {
  if (!(await askCamera())) return []
  if (!pickerOpens()) {
    // the questions for permissions took a while
    const confirmText = camera ? '拍照' : type === 'video' ? '选择视频' : '选择图片'
    const { confirm } = await showModal({ title: '提示', content: '授权成功，请继续', confirmText })
    if (!confirm) return []
  }
  const files = await pickFiles(type, { count, camera })
  return compress ? Promise.all(files.map(file => shrinkImage(file).catch(() => file))) : files
}

export interface StoreOptions {
  type?: MediaKind
  /** the shop whose store is registering itself, without a sign-in */
  shopId?: number | string
}

/**
 * Stores files, and covers the page meanwhile: whoever saved its record now would save it without them. In the place
 * of one that failed is nothing, and the first failure has been told.
 */
export async function storeFiles(
  files: File[],
  { type, shopId }: StoreOptions = {},
): Promise<(StoredFile | undefined)[]> {
  if (!files.length) return []
  const replies = await withCover(
    () => Promise.all(files.map(file => uploadImage(file, false, type, '', 0, shopId !== undefined, shopId))),
    '正在上传',
  )
  const failure = replies.find(reply => reply.error !== 0)
  if (failure) showToast(failureText(failure))
  return replies.map(reply => (reply.error === 0 ? reply.data : undefined))
}

export const pickAndUpload = async (options: PickOptions & StoreOptions = {}) =>
  storeFiles(await pickMedia(options), options)
