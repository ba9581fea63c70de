import type { Scalar } from '@/api/endpoint'
import { allotStatus } from '@/api/pennoro'
import type { AllotDetail, AllotDocument, AllotGoods } from '@/api/pennoro'
import type { CellList } from '@/components/base/cells'
import type { RowList } from '@/components/base/InfoRows.vue'
import { getGlobalStore } from '@/store'
import { is, isBlank, isOn, sameId } from '@/utils/flags'
import { isWeighed } from '@/utils/weighed'
import type { AllotAction, AllotKind } from './allot-kinds'
import { kilogram, quantityInput, weightUnits } from './draft'
import { costRow, row } from './rows'

const { approved, sent, received, refused } = allotStatus

export const isRefusal = ({ posts }: AllotAction) => posts === refused
/** The sender says how much really leaves. */
export const isDispatch = ({ posts, leads = posts }: AllotAction) => leads === sent

type Ends = Pick<AllotDocument, 'store_out_id' | 'store_enter_id'>

/** Whether somebody works for a store, or for the head office, which stands for all of them. */
function showMultistore(id?: Scalar) {
  const { isMultistore, storeId } = getGlobalStore()
  return !isOn(isMultistore) || (id !== undefined && sameId(storeId, id))
}

/** What this person may do with a document that stands there. */
export const actionsAt = ({ actions }: AllotKind, status: Scalar, { store_out_id, store_enter_id }: Ends) =>
  actions.filter(
    ({ at, by }) => is(status, at) && showMultistore({ head: undefined, out: store_out_id, enter: store_enter_id }[by]),
  )

export interface AllotStep {
  key: number
  name: string
  admin: string
  time: string
  remark: string
}

/** What has happened to a document and what is still to come; `index` is the step that counts now. */
export function stepsOf(
  { plan, reached }: AllotKind,
  { allot, allot_step }: Pick<AllotDetail, 'allot' | 'allot_step'>,
) {
  const past = allot_step.map(({ step_text, name, create_time, remark }, at): AllotStep => ({
    key: at + 1,
    name: step_text,
    admin: name ?? '',
    time: create_time ?? '',
    remark: remark ?? '',
  }))
  const index = reached[Number(allot.status)] ?? past.length + 1
  const ahead = plan
    .map((name, at): AllotStep => ({ key: at + 2, name, admin: '', time: '', remark: '' }))
    .filter(({ key }) => key > index)
  return { steps: [...past, ...(is(allot.status, refused) ? [] : ahead)], index }
}

/** What is typed as sent. */
export interface SentLine {
  stock: string
  diy_unit: string
}

/** Where typing begins: a weight that the server names keeps its unit, any other one has to be weighed first. */
export function sentLine({ path }: AllotKind, goods: AllotGoods): SentLine {
  const { stock, diy_unit = '', allot_stock } = goods
  if (path === 'stock') return { stock: isWeighed(goods) ? '' : String(allot_stock), diy_unit: '' }
  const known = !isBlank(stock) && weightUnits.includes(diy_unit)
  return { stock: String(stock ?? ''), diy_unit: isWeighed(goods) && !known ? kilogram : diy_unit }
}

export const sentCells = ({ path, quantity }: AllotKind, goods: AllotGoods): CellList<SentLine> => [
  {
    title: quantity.title,
    field: 'stock',
    input: quantityInput(goods),
    edge: true,
    placeholder: quantity.missing,
    side: path === 'transfer' && isWeighed(goods) ? 'unit' : undefined,
  },
]

/** A line as it leaves. */
export const sentBody = ({ path }: AllotKind, goods: AllotGoods, { stock, diy_unit }: SentLine) => {
  const { id, kx_id, goods_id, option_id, cost_price, buy_price } = goods
  return {
    id,
    kx_id,
    goods_id,
    option_id,
    cost_price,
    allot_stock: stock,
    ...(path === 'stock' ? { buy_price } : { diy_unit }),
  }
}

/** The facts of a line's goods. */
export const allotGoodsRows = ({ path }: AllotKind, goods: AllotGoods): RowList => [
  path === 'stock' && costRow('售价：', goods.goods_price),
  row('商品类型：', goods.type_text),
  costRow('成本价：', goods.cost_price),
  row('编码：', goods.goods_code),
  row('条形码：', goods.product_sn),
]

/** How much of it was asked for, sent and received. */
export function allotFigures({ path }: AllotKind, { allot, allot_step }: AllotDetail, goods: AllotGoods): RowList {
  const { allot_stock, allot_real_stock, real_stock } = goods
  const at = (...statuses: number[]) => is(allot.status, ...statuses)
  if (path === 'transfer')
    return [
      at(approved) && row('调出门店当前实际库存', real_stock),
      row('预计调拨数量', allot_stock),
      at(sent, received) && row('实际调出数量', allot_real_stock),
      at(sent, received) && row('入库数量', allot_real_stock),
    ]
  // three steps: it was refused at the door
  const left = at(sent, received) || (at(refused) && allot_step.length === 3)
  return [
    row('预计进货数量', allot_stock),
    left && row('实际发货数量', allot_stock),
    at(received) && row('入库数量', allot_real_stock),
  ]
}

export const partyRows = ({ path }: AllotKind, { allot }: Pick<AllotDetail, 'allot'>): RowList[] =>
  path === 'transfer'
    ? [
        [
          row('调出门店：', allot.store_out_name),
          row('调出联系人：', allot.out_name),
          row('调出联系方式：', allot.out_mobile),
        ],
        [
          row('调入门店：', allot.store_enter_name),
          row('调入联系人：', allot.enter_name),
          row('调入联系方式：', allot.enter_mobile),
        ],
      ]
    : [
        [
          row('进货门店：', allot.store_enter_name),
          row('进货联系人：', allot.enter_name),
          row('进货联系方式：', allot.enter_mobile),
          !!allot.out_name && row('总部发货联系人：', allot.out_name),
          !!allot.out_mobile && row('发货联系方式：', allot.out_mobile),
        ],
      ]
