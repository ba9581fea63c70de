import type { Shop } from '../shop'
import type { SampleCode } from '../verify/codes'

/** Codes to scan into a stock document. */
export function stockCodes(shop: Shop): SampleCode[] {
  if (!shop.apps.pennoro || !shop.merchants.length) return []
  const named = (title: string) => shop.goods.find(goods => goods.title.startsWith(title))!
  const [coffee, bread, apples, melon] = ['云南小粒咖啡豆', '手工全麦吐司', '红富士苹果', '麒麟西瓜'].map(named)
  return [
    { kind: '商品条码', code: coffee!.product_sn, note: coffee!.title },
    { kind: '商品条码', code: bread!.product_sn, note: `${bread!.title}，两种规格同码` },
    { kind: '商品条码', code: apples!.product_sn, note: `${apples!.title}，按重量` },
    { kind: '商品编码', code: melon!.goods_code, note: `${melon!.title}，在${melon!.merch!.name}的商品库` },
    { kind: '商品条码', code: '6900000000000', note: '没有商品' },
  ]
}
