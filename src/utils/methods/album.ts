import { saveToAlbum } from '@/platform/album'
import { toast } from '@/platform/feedback'
import type { ToastOptions } from '@/platform/feedback'
import { showLoading, showToast } from '../feedback'
import { askPermissions } from './authorizeUtils'

async function download(url: string) {
  const reply = await fetch(url)
  if (!reply.ok) throw new Error(`HTTP ${reply.status}`)
  return reply.blob()
}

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
    showToast(failure)
  }
}
