/*
 * Puts together sample codes for trying out the counter: barcodes, a weighing label, payment codes
 * and a member code. Goods and member codes are derived from the shop's present data, the payment
 * codes are fixed.
 */
import type { Shop } from '../shop'
import type { SampleCode } from '../verify/codes'
import { scaleLabel } from './goods'
import { memberCode } from './members'

/** On the phones of customers. The last digit says how the payment ends. */
const paymentCodes: SampleCode[] = [
  { kind: '微信付款码', code: '134567890123456781', note: '到账' },
  { kind: '微信付款码', code: '134567890123456789', note: '一直未付款' },
  { kind: '微信付款码', code: '134567890123456780', note: '被拒绝' },
  { kind: '支付宝付款码', code: '2812345678901234', note: '到账' },
]

/** Codes to hold before the cashier's camera. */
export function counterCodes(shop: Shop): SampleCode[] {
  // Without the counter app there is nothing to scan, so the list is empty.
  if (!shop.apps.checkstand_ass) return []
  // May find nothing. The code is then empty and the filter at the end drops the row, together
  // with its unfinished note.
  const named = (title: string) => shop.goods.find(goods => goods.title.startsWith(title))
  const [coffee, bread, latte, grapes] = ['云南小粒咖啡豆', '手工全麦吐司', '现煮拿铁', '阳光玫瑰葡萄'].map(named)
  const [member] = shop.members
  return [
    { kind: '商品条码', code: coffee?.product_sn ?? '', note: coffee?.title ?? '' },
    { kind: '商品条码', code: bread?.product_sn ?? '', note: `${bread?.title}，两种规格同码` },
    { kind: '商品条码', code: latte?.options[0]?.product_sn ?? '', note: `${latte?.title}，需选附加项` },
    { kind: '称重标签', code: grapes ? scaleLabel(grapes, 1.236) : '', note: `${grapes?.title} 1.236kg` },
    ...paymentCodes,
    { kind: '会员码', code: member ? memberCode(member) : '', note: member?.nickname ?? '' },
  ].filter(({ code }) => code)
}
