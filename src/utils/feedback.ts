import type { Failure } from '@/api/endpoint'
import { setClipboard } from '@/platform/clipboard'
import { hideLoading, loading, modal, toast } from '@/platform/feedback'
import type { ModalOptions, Notice, ToastOptions } from '@/platform/feedback'
import { useTheme } from './theme'

export { hideLoading }

export const showToast = (title: string, position: ToastOptions['position'] = 'center') => toast({ title, position })

export const showLoading = (title = '请稍后...', mask: Notice['mask'] = true, patience?: number) =>
  loading(title, mask, patience)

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

/** The same for what a page shows first: whoever doesn't want to wait can go back. */
export const whileOpening = <T>(call: Promise<T>) => withLoading(call, undefined, 'page')

export async function copyText(text: string, message = '复制成功') {
  try {
    await setClipboard(text)
    toast({ title: message, duration: 2000 })
  } catch (error) {
    console.error('copy', error)
  }
}
