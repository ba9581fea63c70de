/*
 * Looks for a newer app package and, once the user agrees, downloads and installs it.
 * `checkAppUpdate` goes on only with automatic updates on and outside the web, sends the running
 * version, and hands the address to `update`, which shows a loading text meanwhile and turns what
 * is thrown on the way into one toast.
 */
import { uappCheckUpdate } from '@/api/account'
import { modal, toast } from '@/platform/feedback'
import { shell } from '@/platform/shell'
import { storage } from '@/platform/storage'
import { getGlobalStore } from '@/store'
import { hideLoading, showLoading } from '../feedback'
import { isOn } from '../flags'

async function update(url: string) {
  const failed = (error: unknown) => {
    console.error('update', error)
    hideLoading()
    toast({ title: '新版本安装失败，请稍后...' })
  }
  showLoading('应用更新中，请稍后...')
  try {
    // The throw lands in the catch below, so it ends in the same toast as a broken download.
    if (!url.startsWith('https://') || !shell.update) throw new Error(`no update from ${url}`)
    const { statusCode, file } = await shell.update.download(url, 60000)
    if (statusCode === 200) await shell.update.install(file)
    hideLoading()
  } catch (error) {
    failed(error)
  }
}

/** Offers a newer package of the installed app, when the platform's settings allow it. */
export async function checkAppUpdate() {
  if (!isOn(getGlobalStore().manageapp.auto_upgrade) || shell.platform === 'web') return
  storage.set('appVersion', shell.version)
  const reply = await uappCheckUpdate({ version: shell.version })
  if (reply.error !== 0 || !isOn(reply.has_new_version) || !reply.update_download_url) return
  const { confirm } = await modal({ content: '检测到新版本，是否现在更新?' })
  if (confirm) await update(reply.update_download_url)
}
