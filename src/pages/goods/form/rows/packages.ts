/*
 * Builds the settings sections for two kinds of goods, gift packages and wholesale goods, as plain
 * data: a title and a list of cells. Nothing is stored here; each function reads the page in the
 * context and describes the fields that fit its present values. A dependent cell is written as
 * condition && cell, so the list holds false where the condition fails, and which cells appear is
 * settled anew at each call. Longer settings such as stairs are not edited in a cell but reached
 * through the context's open.
 */
import { cellOf } from '@/components/base/cells'
import type { FormCell } from '@/components/base/cells'
import { giftValidity, refundFee } from '@/api/goods-form'
import type { GiftPackageSetting } from '@/api/goods-form'
import { is } from '@/utils/flags'
import { numbers, texts } from './kinds'
import type { RowContext, Section } from './kinds'

type Fee = GiftPackageSetting['refund_info']

/** How the gifts of a package are written off and given back. */
export function giftPackage({ page: { giftSetting: setting } }: RowContext): Section {
  // Two binders are needed because the fields lie on two objects: the validity and limits on the
  // gift settings, the fee fields one level down in refund_info. A fee cell bound with own would
  // look for its field on the wrong object.
  const own = (cell: FormCell<GiftPackageSetting>) => cellOf(setting, cell)
  const fee = (cell: FormCell<Fee>) => cellOf(setting.refund_info, cell)
  // Start and end time appear together or not at all. The day count hangs on giftValidity.days
  // instead, so with any other time_type neither is asked for.
  const ranged = is(setting.time_type, giftValidity.range)
  // Picks the fee cells: share adds one percentage, later adds a number of days and a percentage,
  // anything else adds none. Both percentages are capped with most: 100.
  const { service_type } = setting.refund_info
  return {
    title: '核销设置',
    cells: [
      own({
        title: '有效期',
        field: 'time_type',
        choices: texts('付款成功后长期有效', '时间范围', '付款成功后n天有效'),
      }),
      ranged && own({ title: '开始时间', star: true, field: 'start_effective_time', time: 'second' }),
      ranged && own({ title: '结束时间', star: true, field: 'end_effective_time', time: 'second', end: true }),
      is(setting.time_type, giftValidity.days) &&
        own({
          title: '付款成功后',
          star: true,
          field: 'day_effective_time',
          input: 'whole',
          placeholder: '天数',
          unit: '天有效',
        }),
      own({ title: '核销限制', field: 'write_off_restrictions', choices: texts('不限制', '每日每单限核销礼包商品') }),
      is(setting.write_off_restrictions, 1) &&
        own({ title: '限制数量', star: true, field: 'daily_write_off_quantity', input: 'whole', unit: '个' }),
      own({ title: '退款天数限制', field: 'refund_status', choices: numbers('关闭', '开启') }),
      is(setting.refund_status, 1) &&
        own({
          title: '购买天数',
          star: true,
          field: 'refund_num',
          input: 'whole',
          placeholder: '请填写购买天数',
          unit: '天',
        }),
      fee({
        title: '退款服务费',
        field: 'service_type',
        choices: numbers('不收取服务费', '按比例收取服务费', '超时收取服务费'),
      }),
      is(service_type, refundFee.share) &&
        fee({
          title: '退款收取',
          star: true,
          field: 'service',
          input: 'whole',
          most: 100,
          placeholder: '请填写比例',
          unit: '%的服务费',
        }),
      is(service_type, refundFee.later) &&
        fee({
          title: '购买',
          star: true,
          field: 'num',
          input: 'whole',
          placeholder: '请填写天数',
          unit: '天后，退款收取服务费',
        }),
      is(service_type, refundFee.later) &&
        fee({
          title: '服务费比例',
          star: true,
          field: 'num_service',
          input: 'whole',
          most: 100,
          placeholder: '请填写服务费比例',
          unit: '%',
        }),
      own({ title: '购买说明', field: 'purchase_instructions', input: 'long', placeholder: '请填写购买说明' }),
    ],
  }
}

/** What wholesalers pay, and what others see of it. */
export function wholesale({ page: { form }, open }: RowContext): Section {
  const shelf = texts('关闭', '开启')
  // The stair cell shows how many entries stair_set has, so [10, 50] reads as 2个阶梯 and an empty
  // list as 0个阶梯.
  const { wholesaler_goods } = form
  return {
    title: '批发设置',
    cells: [
      { title: '加入进货架', field: 'join_shelf_switch', choices: shelf },
      { title: '我的进货架', field: 'my_shelf_switch', choices: shelf },
      cellOf(wholesaler_goods, {
        title: '非批发商浏览时',
        field: 'not_wholesaler_view',
        choices: numbers('隐藏价格', '显示默认批发等级的价格'),
      }),
      { title: '阶梯设置', shown: `${wholesaler_goods.stair_set.length}个阶梯`, open: () => open('stairs') },
      { title: '批发价设置', shown: '设置批发价', open: () => open('wholesale') },
    ],
  }
}
