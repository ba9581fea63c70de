import {
  goodsChangeOnSaleAndStock,
  goodsDelete,
  goodsRealDelete,
  goodsRestore,
  goodsStatus,
  goodsTab,
} from '@/api/goods'
import type { GoodsRecord } from '@/api/goods'
import type { Reply } from '@/api/endpoint'
import { isOn, isOne } from '@/utils/flags'

export interface GoodsAction {
  name: string
  /** what is asked before it is done */
  ask: string
  send: (goods_ids: GoodsRecord['id']) => Promise<Reply<object>>
  danger?: boolean
}

/** What the sheet of a goods offers. */
export type GoodsChoice = GoodsAction | '推广'

const ask = (what: string) => `确定要${what}该商品吗?`

const actions = {
  offShelf: { name: '下架', ask: ask('下架'), send: goods_ids => goodsChangeOnSaleAndStock({ goods_ids, status: 0 }) },
  onShelf: { name: '上架', ask: ask('上架'), send: goods_ids => goodsChangeOnSaleAndStock({ goods_ids, status: 1 }) },
  restore: { name: '恢复', ask: ask('恢复'), send: goods_ids => goodsRestore({ goods_ids }) },
  remove: { name: '删除', ask: ask('删除'), send: goods_ids => goodsDelete({ goods_ids }), danger: true },
  destroy: { name: '删除', ask: ask('彻底删除'), send: goods_ids => goodsRealDelete({ goods_ids }), danger: true },
} satisfies Record<string, GoodsAction>

export interface GoodsPlace {
  inStore: boolean
  /** the store may put the head office's goods on and off its shelf */
  mayShelve: boolean
  tab: string | number
}

export const isShelved = ({ status }: Pick<GoodsRecord, 'status'>) =>
  [goodsStatus.sale, goodsStatus.hidden, goodsStatus.timed].some(one => one === Number(status))

/** The store sells it, and the head office keeps it. */
export const isHeadOffices = (goods: GoodsRecord) => !isOn(goods.is_supply_goods) && !isOn(goods.is_self_goods)

/** What can be done with a goods, in the order of its buttons. */
export function actionsOf(goods: GoodsRecord, { inStore, mayShelve, tab }: GoodsPlace): GoodsAction[] {
  const own = !inStore || isOne(goods.is_self_goods)
  const shelve = own || mayShelve
  return [
    isShelved(goods) && shelve && actions.offShelf,
    Number(goods.status) === goodsStatus.warehouse && shelve && actions.onShelf,
    Number(goods.status) === goodsStatus.deleted && actions.restore,
    own && (Number(tab) === goodsTab.deleted ? actions.destroy : actions.remove),
  ].filter(action => !!action)
}
