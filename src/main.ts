import { loadPage } from './pages'
import { storage } from './platform/storage'

/**
 * The app's first file is small. The first page's own files set out at once, together with what all pages need.
 */
const before = (history.state as { pages?: { url: string }[] } | null)?.pages?.at(-1)?.url
const wanted = /pages\/[^?]+/.exec(before ?? location.hash)?.[0]
const usual = storage.get('shopId') ? 'dashboard/index' : storage.get('isLogin') ? 'shop/list' : 'index/index'
loadPage(wanted ?? `pages/${usual}`).catch(() => {})

import('./start').catch(error => {
  console.error('start', error)
  const button = Object.assign(document.createElement('button'), {
    textContent: '加载失败，请检查网络后点此重试',
    onclick: () => location.reload(),
  })
  button.style.cssText = 'display: block; margin: 40vh auto; padding: 1em; border: 0; background: none; font-size: 16px'
  document.querySelector('#app')!.replaceChildren(button)
})
