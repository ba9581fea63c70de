/*
 * Holds what a goods list needs to be narrowed down: its tabs, a blank set of filters, the request
 * built from them, and the cells that edit them. The record from noFilters is the shared shape:
 * filterCells names its keys in `field`, `from` and `until`, and goodsQuery flattens it into
 * request parameters. The choices in the cells come from a list reply, so the cells can be built
 * before one has arrived, with empty choices.
 */
import { goodsTab } from '@/api/goods'
import type { GoodsListReply } from '@/api/goods'
import type { FilterCell, FilterValues } from '@/components/base/filters'

/**
 * Inside a store only the entries marked `store` pass the filter, which leaves 出售中 and 仓库中.
 */
export const tabsOf = (inStore: boolean) =>
  [
    { value: goodsTab.sale, title: '出售中', store: true },
    { value: goodsTab.waiting, title: '待出售' },
    { value: goodsTab.soldOut, title: '已售罄' },
    { value: goodsTab.warehouse, title: '仓库中', store: true },
    { value: goodsTab.low, title: '库存紧张' },
    { value: goodsTab.deleted, title: '回收站' },
  ].filter(tab => !inStore || tab.store)

/** The tab that a backlog entry of the workbench leads to. */
export const firstTab = (type: string) => ({ lack: goodsTab.low, sellout: goodsTab.soldOut })[type] ?? goodsTab.sale

/**
 * A function rather than a constant, so that each call gives fresh arrays. The Filters type
 * follows from it, but a field added here is sent only once goodsQuery passes it on.
 */
export const noFilters = () => ({
  type: '',
  category_ids: [],
  group_ids: '',
  label_ids: [],
  shop_id: '',
  is_self_goods: '',
  sales1: '',
  sales2: '',
  prices1: '',
  prices2: '',
})

type Filters = ReturnType<typeof noFilters>

/**
 * Wrapping and flattening lets a single value and a list take the same path: [3, 5] gives "3,5", 7
 * gives "7", and both '' and [] give ''.
 */
const joined = (ids: FilterValues[string]) => [ids].flat().join(',')

export function goodsQuery(status: string | number, title: string, filters: Filters) {
  const { type, group_ids, category_ids, label_ids, shop_id, is_self_goods, sales1, sales2, prices1, prices2 } = filters
  return {
    title,
    status,
    type,
    group_ids,
    category_ids: joined(category_ids),
    label_ids: joined(label_ids),
    shop_id,
    'prices[0]': prices1,
    'prices[1]': prices2,
    'sales[0]': sales1,
    'sales[1]': sales2,
    has_carrier_goods: 1,
    is_self_goods,
  }
}

export interface Where {
  inStore: boolean
  /** the shop has merchants, and the operator is none of them */
  merchants: boolean
}

/**
 * The id 0 is a real choice here, distinct from the '' that noFilters starts with.
 */
const sources = [
  { id: 0, name: '总店' },
  { id: 1, name: '门店创建' },
  { id: 2, name: '供应商' },
]

export function filterCells(reply: GoodsListReply | undefined, { inStore, merchants }: Where): FilterCell<Filters>[] {
  // The ids become texts here, so the cell below sorts them through Number; compared as texts,
  // "10" would stand before "9".
  const types = Object.entries(reply?.type ?? {}).map(([id, name]) => ({ id, name }))
  // A store's reply carries its groups and categories under other names than the main shop's, so
  // both are picked by `inStore`, with an empty list until a reply is there.
  const groups = (inStore ? reply?.group_list : reply?.group) ?? []
  const tree = (inStore ? reply?.category_list : reply?.cate) ?? []
  const shops = (reply?.merch_list ?? []).map(({ shop_id: id, name }) => ({ id, name }))
  const cells: (FilterCell<Filters> | false)[] = [
    {
      title: '商品类型',
      field: 'type',
      choices: types.sort((one, other) => Number(one.id) - Number(other.id)),
      all: true,
      search: true,
    },
    { title: '商品分类', field: 'category_ids', choices: tree, tree: true, sheetTitle: '选择分类' },
    { title: '商品分组', field: 'group_ids', choices: groups, all: true, search: true, sheetTitle: '商品分组' },
    !inStore && {
      title: '商品支持',
      field: 'label_ids',
      choices: reply?.label ?? [],
      multiple: true,
      search: true,
      sheetTitle: '商品支持',
    },
    merchants && {
      title: '商户名称',
      field: 'shop_id',
      choices: shops,
      all: true,
      search: true,
      sheetTitle: '商户名称',
    },
    inStore && { title: '商品来源', field: 'is_self_goods', choices: sources, all: true, sheetTitle: '商品来源' },
    !inStore && { title: '商品销量', from: 'sales1', until: 'sales2', of: 'number' },
    !inStore && { title: '商品价格', from: 'prices1', until: 'prices2', of: 'number' },
  ]
  // Cells that don't apply are `false` at this point; dropping them keeps the order of the rest.
  return cells.filter(cell => !!cell)
}
