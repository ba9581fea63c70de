import { reactive, ref, shallowRef } from 'vue'
import { getProductsnList } from '@/api/cashier'
import type { ProductSnMatch } from '@/api/cashier'
import { isLost } from '@/api/endpoint'
import { usePageTimers } from '@/composables/usePageTimers'
import { notice } from '@/platform/feedback'
import { showModal, showToast } from '@/utils/feedback'
import { isOne } from '@/utils/flags'
import { scanText } from '@/utils/methods/scan'
import type { NamedGoods, useAdding } from './added'

/** One unit of the goods that a scanned barcode stands for. */
export const lineOfMatch = (match: ProductSnMatch, productSn: string) =>
  ({
    title: match.title,
    productSn,
    goodsId: match.goods_id,
    optionId: isOne(match.has_option) ? match.option_id : '',
    num: 1,
    isChangeGoods: 0,
  }) satisfies NamedGoods

interface Host extends Pick<ReturnType<typeof useAdding>, 'add'> {
  read: () => Promise<unknown>
  /** opens goods that have to be chosen further */
  choose: (line: ReturnType<typeof lineOfMatch>) => unknown
}

/** Goods that are scanned onto the statement. */
export function useScans({ add, read, choose }: Host) {
  const { after } = usePageTimers()
  /** What was scanned stands on the page while it is taken down, and before that when it takes long to look it up. */
  const arriving = ref<{ line: Pick<ProductSnMatch, 'title'>; text: string }[]>([])
  /** the latest code, and the goods that share it */
  const productSn = ref('')
  const matches = shallowRef<ProductSnMatch[]>([])

  function arrive(line: Pick<ProductSnMatch, 'title'>, text: string) {
    const row = reactive({ line, text })
    arriving.value.push(row)
    return () => (arriving.value = arriving.value.filter(one => one !== row))
  }

  async function lookUp(code: string) {
    let leave = () => {}
    const stop = after(500, () => (leave = arrive({ title: code }, '正在查询')))
    const reply = await getProductsnList({ productSn: code })
    stop()
    leave()
    return reply
  }

  async function put(match: ProductSnMatch, code: string) {
    const leave = arrive(match, '正在添加')
    const added = await add(lineOfMatch(match, code), async () => {
      // what became of the goods before may just be told
      if (notice.value?.kind !== 'toast') showToast('添加成功')
      await read()
      leave()
    })
    if (added.error !== 0) leave()
  }

  /** Whether what the code stands for is on its way to the statement; else the page says why, or asks. */
  async function take(code: string): Promise<boolean> {
    const reply = await lookUp(code)
    // several may be lost at once, and the customer takes them all along
    if (isLost(reply))
      void showModal({ title: '提示', content: `网络异常，没有查到 ${code}，请重新扫码`, showCancel: false })
    if (reply.error !== 0) return false
    const [match, ...others] = reply.data.list ?? []
    if (!match) showToast('没有找到该条码的商品')
    else if (others.length) matches.value = [match, ...others]
    else if (match.additional_specs?.length) void choose(lineOfMatch(match, code))
    else {
      void put(match, code)
      return true
    }
    return false
  }

  /** Nobody pays before it is known what was scanned. */
  const taking = new Set<Promise<boolean>>()
  const isTaken = async () => (await Promise.all(taking)).every(Boolean)

  async function scan() {
    const code = await scanText('扫码失败')
    if (!code) return
    productSn.value = code
    const taken = take(code)
    taking.add(taken)
    await taken
    taking.delete(taken)
  }

  return { arriving, matches, productSn, scan, isTaken }
}
