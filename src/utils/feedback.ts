import type { Failure } from '@/api/endpoint'
import { setClipboard } from '@/platform/clipboard'
import { cover, hideLoading, loading, modal, modals, notice, toast } from '@/platform/feedback'
import type { ModalOptions, Notice } from '@/platform/feedback'
import { focusEmpty } from '@/platform/focus'
import { topPage } from '@/platform/pages'
import { useTheme } from './theme'

export { hideLoading }

export const showToast = (title: string) => toast({ title })

/** Says what a form lacks, and leads to the field that lacks it. */
export function showFault(text: string) {
  showToast(text)
  focusEmpty(text)
}

/** What a form shows as not stored would be missing in the record that is saved now. */
export function lostFile() {
  const lost = [...document.querySelectorAll('.page [data-lost]')].find(one => one.getClientRects().length > 0)
  lost?.scrollIntoView({ block: 'center' })
  return lost ? '有文件上传失败，请重新上传或删除' : undefined
}

const waiting = '请稍后...'

export const showLoading = (title = waiting, mask: Notice['mask'] = true) => loading(title, mask)

/** What a failed call has to say. */
export const failureText = ({ message, msg }: Failure) => message || msg || ''

/** A dialog whose confirm button has the theme's colour. */
export const showModal = (options: ModalOptions) =>
  modal({ confirmColor: useTheme('--primary-color').theme.value, ...options })

/** Shows the indicator while a call runs, whatever its outcome. */
export async function withLoading<T>(call: Promise<T>, title?: string, mask?: Notice['mask']): Promise<T> {
  showLoading(title, mask)
  try {
    return await call
  } finally {
    hideLoading(mask)
  }
}

/** How long an action without a cover may take until the page offers to stop waiting for it. */
const endless = 8000

/**
 * Covers the page while an action runs, the back key too: what follows finds page, sheet and draft as they were at the
 * tap. One without a mask covers it only when it takes very long and nothing else does.
 */
export async function withCover<T>(call: () => Promise<T>, mask: boolean | string = true): Promise<T> {
  const page = topPage.value
  const title = typeof mask === 'string' ? mask : waiting
  let end = mask ? cover(title) : undefined
  const timer = setInterval(() => {
    if (topPage.value === page && !notice.value?.mask && !modals[0]) end ??= cover(title, 1)
  }, endless)
  try {
    return await call()
  } finally {
    clearInterval(timer)
    end?.()
  }
}

/** Shows the indicator for what a page shows first: whoever doesn't want to wait can go back. */
export const whileOpening = <T>(call: Promise<T>) => withLoading(call, undefined, 'page')

export async function copyText(text: string, message = '复制成功') {
  try {
    await setClipboard(text)
    toast({ title: message, duration: 2000 })
  } catch (error) {
    console.error('copy', error)
  }
}
