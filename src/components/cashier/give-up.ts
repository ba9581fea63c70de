import { showModal } from '@/utils/feedback'

/** The platform neither cancels a payment nor tells of its money: whether nobody waits for it any longer. */
export async function givesUp(): Promise<boolean> {
  const content = '平台没有取消这笔收款，目前也没有到账，客户仍可能付款。是否继续等待？'
  const answer = await showModal({ title: '提示', content, confirmText: '继续等待', cancelText: '不再等待' })
  return answer.cancel
}
