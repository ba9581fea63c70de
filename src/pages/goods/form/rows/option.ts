/*
 * Builds the cells for editing one option of a goods and checks a whole list of options before it
 * returns to the form. optionCells decides by kind of goods, permission and app which fields an
 * option has and which are locked. The checks go through the same cells, so a field that is not
 * offered or is locked is not demanded by the check for emptied fields. brokenOption gives the
 * first message that applies, or undefined when nothing is lacking.
 */
import { goodsKind } from '@/api/order-codes'
import { cellOf, numberFault } from '@/components/base/cells'
import type { AnyCell, CellList, FormCell } from '@/components/base/cells'
import { pauseUnit } from '@/api/goods-form'
import type { GoodsOption, Named, WriteOffInfo } from '@/api/goods-form'
import { is } from '@/utils/flags'
import { isType } from '../model'
import type { FormGoods } from '../model'
import { numbers } from './kinds'
import type { RowContext } from './kinds'

export interface OptionContext extends Pick<RowContext, 'can' | 'hasApp'> {
  goods: FormGoods
  /**
   * Locks the stock, the goods code and the barcode of each option, while prices stay editable.
   */
  supply: boolean
  /**
   * Adds the supply price and the suggested range as a note under the selling price.
   */
  carrier: boolean
  virtual_list: Named[]
  diy_unit_list: Named[]
  /** as they were before they are edited */
  options?: GoodsOption[]
}

/**
 * Starts without a limit of uses, so the empty number of times is no fault until the type is set
 * to 1.
 */
export const newWriteOff = (): WriteOffInfo => ({
  cycle_time_type: 0,
  time_space: 0,
  writeoff_times_type: 0,
  writeoff_times: '',
})

/**
 * The cells are bound to the write-off record inside the option, so an edit lands there and not on
 * the option. The number of uses is asked for only while the type is 1, and the unit of the
 * interval follows the cycle type.
 */
function uses(info: WriteOffInfo): (AnyCell | false)[] {
  const own = (cell: FormCell<WriteOffInfo>) => cellOf(info, cell)
  return [
    own({ title: '核销次数', field: 'writeoff_times_type', choices: numbers('不限次数', '限制次数') }),
    is(info.writeoff_times_type, 1) &&
      own({
        title: '可使用',
        star: true,
        field: 'writeoff_times',
        input: 'whole',
        placeholder: '次数',
        unit: '次（不可设为0）',
      }),
    own({ title: '核销间隔', field: 'cycle_time_type', choices: numbers('小时', '自然日') }),
    own({
      title: '间隔时间',
      field: 'time_space',
      input: 'whole',
      unit: is(info.cycle_time_type, pauseUnit.hour) ? '小时' : '天',
    }),
  ]
}

/** What one option has of its own. */
export function optionCells(option: GoodsOption, context: OptionContext) {
  const { goods, supply, carrier, can, hasApp } = context
  // Goods of card secrets choose a card store in place of stock, so both stock rows are left out
  // for them.
  const card = isType(goods, goodsKind.cardSecret)
  const travels = isType(goods, goodsKind.physical, goodsKind.wholesale)
  const cells: CellList<GoodsOption> = [
    { title: '规格图片', slot: 'thumb' },
    card && {
      title: '卡密库',
      star: true,
      field: 'virtual_card_id',
      choices: context.virtual_list,
      search: true,
    },
    {
      title: '售卖价',
      field: 'price',
      input: 'decimal',
      unit: '元',
      placeholder: '请填写售卖价',
      locked: is(goods.activity_goods, 1),
      notes: [
        carrier &&
          `供货价：${option.supplier_price}，建议售价：${option.suggest_price_start}~${option.suggest_price_end}`,
      ],
    },
    { title: '划线价', field: 'original_price', input: 'decimal', unit: '元', placeholder: '请填写划线价' },
    can('goods_costview')
      ? {
          title: '成本价',
          field: 'cost_price',
          input: 'decimal',
          unit: '元',
          placeholder: '请填写成本价',
          locked: !can('goods_costmanage'),
        }
      : { title: '成本价', shown: goods.id ? '****' : '0' },
    hasApp('diyunit') && {
      title: '商品单位',
      field: 'diy_unit_id',
      choices: context.diy_unit_list,
      sheetTitle: '商品单位模板',
      none: '请选择商品单位模板',
    },
    !card && {
      title: '库存',
      field: 'stock',
      input: 'whole',
      counted: true,
      unit: '件',
      placeholder: '请填写库存',
      locked: is(goods.is_pennoro_open, 1) || supply,
    },
    !card && { title: '库存预警', field: 'stock_warning', input: 'whole', unit: '件', placeholder: '请填写库存预警' },
    {
      title: '商品编码',
      field: 'goods_code',
      input: 'text',
      placeholder: '请填写商品编码',
      scan: true,
      locked: supply,
    },
    travels && {
      title: '商品条码',
      field: 'product_sn',
      input: 'text',
      placeholder: '请填写商品条码',
      scan: true,
      locked: supply,
    },
    travels && { title: '重量', field: 'weight', input: 'decimal', unit: '千克', placeholder: '请填写重量' },
    travels && { title: '体积', field: 'volume', input: 'decimal', unit: 'm³', placeholder: '请填写体积' },
  ]
  // A time card's option must have its writeoff_info before its cells are built, as `uses` reads
  // the record at once.
  return [...cells, ...(isType(goods, goodsKind.timeCard) ? uses(option.writeoff_info!) : [])]
}

/** An option that is already sold would be sold for nothing, or not at all. A new one may be left for later. */
function emptied(option: GoodsOption, context: OptionContext): string | undefined {
  // Only null, undefined and blank text are empty. A price or stock of 0 becomes '0' and counts as
  // filled.
  const isEmpty = (value: unknown) => !String(value ?? '').trim()
  // Looks for the first price or stock cell that can be edited and is blank. Locked cells are
  // passed over, because the user could not fill them.
  const lost = optionCells(option, context).find(
    cell =>
      cell && 'field' in cell && ['price', 'stock'].includes(cell.field) && !cell.locked && isEmpty(option[cell.field]),
  )
  // Having an id marks an option that the server already knows. One with an id, a blank price and
  // a stock of 5 gets a message naming 售卖价; the same option without an id passes this check.
  return option.id && lost ? `请填写“${option.title}”的${lost.title}` : undefined
}

/** What an option lacks before it can go back to the form. */
export function brokenOption(options: GoodsOption[], context: OptionContext): string | undefined {
  const { goods } = context
  // A card store id that is empty, 0 or missing turns into 0 or NaN here, and each of them counts
  // as not chosen.
  if (isType(goods, goodsKind.cardSecret) && options.some(option => !Number(option.virtual_card_id)))
    return '请检查卡密库是否全部选择'
  // True when nothing is missing: there is no write-off record, the uses are not limited, or their
  // number is filled in. A limited option with only blanks as its number fails.
  const endless = ({ writeoff_info: info }: GoodsOption) =>
    !info || !is(info.writeoff_times_type, 1) || !!String(info.writeoff_times ?? '').trim()
  if (isType(goods, goodsKind.timeCard) && !options.every(endless)) return '请检查核销次数是否全部填写'
  // For each option a blank price or stock is reported before a fault in its numbers. The options
  // are gone through in order, so the message belongs to the first one with a fault.
  return options
    .map(one => emptied(one, context) ?? numberFault(one, optionCells(one, context), context.options))
    .find(Boolean)
}
