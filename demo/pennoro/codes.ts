/*
 * Collects codes to try out with a scanner: goods for stock documents, and waybills of packages in
 * different states with the goods inside one of them. `stockCodes` gives the list and `waybills`
 * adds its last part.
 */
import type { Shop } from '../shop'
import type { SampleCode } from '../verify/codes'
import { hasOpenCase, parcelShelves, parcelsOf } from './parcels'

/** Waybills of packages in each state, and what is in the one to begin with. */
function waybills(shop: Shop): SampleCode[] {
  const all = parcelsOf(shop.orders)
  // Ready to be checked means not checked yet, without an open case, and from an order of neither
  // a store nor a merchant.
  const open = all.find(one => !one.one.checked && !hasOpenCase(one) && !one.order.store_id && !one.order.merch_id)
  const parcels = [
    [open, '可验货'],
    [all.find(hasOpenCase), '售后中'],
    [all.find(({ one }) => one.checked), '已验货'],
  ] as const
  // Without such a package its goods are left out, as is any state no package is in.
  const goods = open ? parcelShelves(shop, open) : []
  return [
    ...parcels.flatMap(([found, note]) => (found ? [{ kind: '运单号', code: found.one.express_sn, note }] : [])),
    ...goods.map(({ goods, option }) => ({
      ...{ kind: '商品条码', code: (option ?? goods).product_sn || goods.product_sn },
      note: `${goods.title}，在可验货的包裹里`,
    })),
  ]
}

/** Codes to scan into a stock document, and those of packages. */
export function stockCodes(shop: Shop): SampleCode[] {
  // The melon below is read through its merchant, so a shop without merchants gets no codes.
  if (!shop.apps.pennoro || !shop.merchants.length) return []
  const named = (title: string) => shop.goods.find(goods => goods.title.startsWith(title))!
  // Titles are matched by their beginning; renaming one of these goods makes the reads below
  // throw.
  const [coffee, bread, apples, melon] = ['云南小粒咖啡豆', '手工全麦吐司', '红富士苹果', '麒麟西瓜'].map(named)
  return [
    { kind: '商品条码', code: coffee!.product_sn, note: coffee!.title },
    { kind: '商品条码', code: bread!.product_sn, note: `${bread!.title}，两种规格同码` },
    { kind: '商品条码', code: apples!.product_sn, note: `${apples!.title}，按重量` },
    { kind: '商品编码', code: melon!.goods_code, note: `${melon!.title}，在${melon!.merch!.name}的商品库` },
    { kind: '商品条码', code: '6900000000000', note: '没有商品' },
    ...waybills(shop),
  ]
}
