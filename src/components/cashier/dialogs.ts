import type { Scalar } from '@/api/endpoint'
import { showModal } from '@/utils/feedback'

/** What is said of money stands until it was read. */
const tell = (content: string, icon?: 'success') =>
  showModal({ title: icon ? '' : '提示', content, icon, showCancel: false })

export const tellPaid = (sum: Scalar) => tell(`收款成功：￥${sum}`, 'success')

/** The app was closed while its customer paid, and may serve another one by now. */
export const tellFormer = (sum: Scalar) => tell(`刚才的收款已到账：￥${sum}`, 'success')

/** A customer paid what nobody waited for any more. False when the dialog went before somebody has confirmed it. */
export const tellLate = async (sum: Scalar) =>
  (await tell(`刚才没有等到的收款已到账：￥${sum}，请在订单中核对`)).confirm

/** Whether to go on when another sum has come out than the page shows. */
export async function agrees(sum: Scalar, shown: Scalar): Promise<boolean> {
  const content = `应收金额是￥${sum}，不是￥${shown}。是否按￥${sum}收款？`
  return (await showModal({ title: '提示', content, confirmText: '继续收款' })).confirm
}

/** The platform neither cancels a payment nor tells of its money: whether nobody waits for it any longer. */
export async function givesUp(): Promise<boolean> {
  const content = '平台没有取消这笔收款，目前也没有到账，客户仍可能付款。是否继续等待？'
  const answer = await showModal({ title: '提示', content, confirmText: '继续等待', cancelText: '不再等待' })
  return answer.cancel
}
