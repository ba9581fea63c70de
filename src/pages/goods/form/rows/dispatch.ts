/*
 * Lays out the delivery section of the form. logistics chooses by the kind of goods: bookings and
 * services have no section, a carried goods gets one row to read, physical and wholesale goods get
 * the rows of travels, and virtual goods those of delivered. The cross-border rows close the
 * section for all but the first two cases. Cells with a field edit the goods directly, while cells
 * with `open` hand over to a page or sheet elsewhere. The rows depend on the current values of the
 * goods, so a choice in one row decides which others appear.
 */
import { freightType } from '@/api/goods-form'
import type { FormGoods } from '../model'
import { isType } from '../model'
import { chosen, flagNames, numbers, onOff, shownSwitch, texts } from './kinds'
import type { Cells, RowContext, Section } from './kinds'
import { goodsKind } from '@/api/order-codes'
import { is } from '@/utils/flags'

/** Ways to the buyer in the order in which they are named. */
export const dispatchModes = { express: '快递发货', store: '同城配送', selffetch: '上门自提' }
/**
 * With express and selffetch set to 1 this reads 快递发货/上门自提. No way set, or no record of ways,
 * gives the prompt to choose.
 */
export const dispatchModeText = (modes: FormGoods['dispatch_mode'] | undefined) =>
  flagNames(dispatchModes, modes) || '请选择'

/**
 * The keys are fields of the goods, so the names can be matched with the flags directly. cashText
 * uses the same two keys with shorter names.
 */
export const cashOnDelivery = { is_delivery_pay: '快递发货可货到付款', is_store_delivery_pay: '同城配送可货到付款' }
const cashText = (goods: FormGoods) =>
  flagNames({ is_delivery_pay: '快递发货', is_store_delivery_pay: '同城配送' }, { ...goods } as never) || '不支持'

/** Only the way of a carried goods' supplier can be read. */
const carried = ({ page: { form }, open }: RowContext): Cells => {
  // With freight_type 0 the freight is a table, which the row opens. Otherwise it is one amount
  // shown in the row itself, and the row gets no `open`.
  const table = is(form.goods.freight_type, 0)
  const shown = table ? '查看详情' : `运费：￥${form.goods.freight_price ?? ''}`
  return [{ title: '带货商品，不支持调整物流设置', shown, ...(table && { open: () => open('freight') }) }]
}

/**
 * Adds nothing unless express delivery is switched on. For a merchant's goods the kind of freight
 * is locked, and the templates offered are the merchant's own.
 */
function express({ page }: RowContext): Cells {
  const { goods } = page.form
  const { merch, supply: locked } = page
  if (!is(goods.dispatch_mode?.express, 1)) return []
  // Decides which of two rows follows, the amount or the template. They fill different fields, so
  // changing the kind does not clear the other value.
  const oneAmount = is(goods.dispatch_type, freightType.amount)
  return [
    {
      title: '快递运费',
      field: 'dispatch_type',
      choices: texts('运费模板', '统一运费'),
      sheetTitle: '运费类型',
      locked: locked || !!merch,
    },
    oneAmount
      ? {
          title: '运费金额',
          star: true,
          field: 'dispatch_price',
          input: 'decimal',
          unit: '元',
          placeholder: '请输入',
          locked,
        }
      : {
          title: '运费模板',
          star: true,
          field: 'dispatch_id',
          choices: merch ? page.merch_dispatch_list : page.dispatch_list,
          search: true,
        },
    shownSwitch('详情显示快递', 'dispatch_hide', locked),
  ]
}

/** Goods that travel: how, from where, at what price. */
function travels(context: RowContext): Cells {
  const { page, open } = context
  const { goods } = page.form
  const { supply: locked, merch, merchOperator } = page
  // A main shop with stores does not choose pickup points here. A merchant's operator still does,
  // even when the shop has stores.
  const mainWithStores = page.has_store && !merchOperator
  const pickup = is(goods.dispatch_mode?.selffetch, 1) && !mainWithStores
  // 0 stands for all points, 1 for some and 2 for all but some. Only the last two need a list, so
  // the row that counts the chosen points appears with them.
  const some = is(goods.selffetch_store_type, 1) || is(goods.selffetch_store_type, 2)
  // All three ways are listed as the default, and those not switched on are named in `off`. With
  // express 1, store 0 and selffetch 0, `off` holds store and selffetch.
  const allowed = Object.entries(dispatchModes).map(([id, name]) => ({ id, name }))
  return [
    ...(goods.dispatch_mode
      ? ([
          {
            title: '物流支持',
            star: true,
            shown: dispatchModeText(goods.dispatch_mode),
            locked,
            open: () => open('dispatchMode'),
          },
          {
            title: '默认配送方式',
            field: 'default_dispatch_mode',
            choices: allowed,
            off: allowed.filter(mode => is(goods.dispatch_mode[mode.id as 'express'], 0)).map(mode => mode.id),
            locked,
          },
        ] as Cells)
      : []),
    pickup && {
      title: '可用自提点',
      field: 'selffetch_store_type',
      choices: texts('全部自提点', '部分自提点', '部分不可用自提点'),
      sheetTitle: '自提点类型',
      locked,
    },
    pickup &&
      some && {
        title: '选择自提点',
        shown: chosen(goods.selffetch_store_ids, '个自提点'),
        locked,
        open: () => open('selffetch'),
      },
    ...express(context),
    ...(is(goods.has_option, 0)
      ? ([
          {
            title: '商品重量',
            field: 'weight',
            input: 'decimal',
            unit: '千克',
            placeholder: '请填写商品重量',
            locked,
          },
          { title: '商品体积', field: 'volume', input: 'decimal', unit: 'm³', placeholder: '请填写商品体积', locked },
          {
            title: `${merch ? '子商户' : ''}货到付款`,
            shown: cashText(goods),
            locked: locked || !!merch,
            open: () => open('payType3'),
          },
        ] as Cells)
      : []),
  ]
}

/** Goods without a way: what happens after the payment. */
function delivered({ page, open }: RowContext): Cells {
  const { goods } = page.form
  const { supply: locked } = page
  const by = (kind: number) => is(goods.auto_delivery, kind)
  // Stores are asked for only when the goods is used up in a store, and under the same exception
  // for a main shop with stores as in travels.
  const stores = by(3) && !(page.has_store && !page.merchOperator)
  return [
    {
      title: '买家付款后',
      field: 'auto_delivery',
      choices: [
        { id: '1', name: '自动发货' },
        { id: '2', name: '手动发货' },
        { id: '3', name: '到店核销使用' },
      ],
      notes: [by(2) && '订单进入“待发货”状态，需要在订单管理中，完成发货操作，可在发货时填写文本内容。'],
    },
    by(1) && {
      title: '发货后',
      field: 'auto_delivery_confirm',
      choices: texts('自动完成订单', '需买家确认收货'),
      sheetTitle: '请选择',
    },
    by(1) && {
      title: '自动发货内容',
      shown: goods.auto_delivery_content ? '已填写' : '未填写',
      open: () => open('text'),
    },
    stores && {
      title: '可用门店',
      field: 'arrival_store_type',
      choices: numbers('全部门店', '部分门店', '部分不可用门店'),
      sheetTitle: '门店类型',
      locked,
    },
    stores && {
      title: '选择门店',
      shown: chosen(goods.arrival_store_ids, '个门店'),
      locked,
      open: () => open('arrival'),
    },
  ]
}

/**
 * Undefined means that there is no such section at all, which callers must allow for.
 */
export function logistics(context: RowContext): Section | undefined {
  const { page } = context
  const { goods } = page.form
  if (isType(goods, goodsKind.booking, goodsKind.service)) return undefined
  const title = '物流设置'
  // Has to come before the split by kind, or a carried physical goods would get the editable rows
  // of travels.
  if (page.carrier) return { title, cells: carried(context) }
  // A goods of none of the kinds named here still gets the section, with the cross-border rows
  // alone. The identity card row appears once cross_border is 1.
  return {
    title,
    cells: [
      ...(isType(goods, goodsKind.physical, goodsKind.wholesale) ? travels(context) : []),
      ...(isType(goods, goodsKind.virtual) ? delivered(context) : []),
      {
        ...onOff('跨境商品', 'cross_border'),
        notes: ['用户购买跨境商品时，需要提交实名认证信息，包含“姓名”“身份证号码”“手机号”，该信息可以到订单中查看。'],
      },
      is(goods.cross_border, 1) && onOff('需要身份证', 'need_id_card'),
    ],
  }
}
