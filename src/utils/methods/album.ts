import { saveToAlbum } from '@/platform/album'
import { previewMedia } from '@/platform/preview'
import { shell } from '@/platform/shell'
import { toast } from '@/platform/feedback'
import type { ToastOptions } from '@/platform/feedback'
import { showLoading, showToast } from '../feedback'
import { askPermissions } from './authorizeUtils'

async function download(url: string) {
  // a picture that the app has drawn is no address that may be asked
  const [, type, drawn] = /^data:([^;]+);base64,(.+)$/.exec(url) ?? []
  if (drawn) return new Blob([Uint8Array.from(atob(drawn), char => char.charCodeAt(0))], { type })
  const reply = await fetch(url)
  if (!reply.ok) throw new Error(`HTTP ${reply.status}`)
  return reply.blob()
}

const isShown = (url: string) =>
  new Promise<boolean>(resolve => {
    const picture = Object.assign(new Image(), { onload: () => resolve(true), onerror: () => resolve(false) })
    picture.src = url
  })

/** Asks for the storage, then loads a picture and puts it into the album. */
export async function saveImage(url: string, success: ToastOptions = { title: '保存成功' }) {
  if (!(await askPermissions('android.permission.WRITE_EXTERNAL_STORAGE'))) return
  showLoading('下载中...')
  let failure = '下载图片失败'
  try {
    const picture = await download(url)
    failure = '保存失败'
    await saveToAlbum(picture)
    toast(success)
  } catch (error) {
    console.error('save image', url, error)
    // a page may show a picture that it may not read
    if (error instanceof TypeError && !shell.saveImage && (await isShown(url))) {
      previewMedia([{ url }])
      failure = '请长按图片保存'
    }
    showToast(failure)
  }
}
