/*
 * Builds the sections for the state, description, promotion and remaining settings of goods. Each
 * function reads the form from the row context and returns cells; a choice or switch decides
 * whether the starred cells that complete it follow, so a time or an id is asked for only while it
 * matters. Cells passed through cellOf are bound to the form itself, the others name their field
 * without such a binding.
 */
import { goodsStatus } from '@/api/goods'
import { goodsKind } from '@/api/order-codes'
import { cellOf } from '@/components/base/cells'
import { is } from '@/utils/flags'
import { isType } from '../model'
import { onOff, texts } from './kinds'
import type { RowContext, Section } from './kinds'

/** In the order in which they are offered. */
export const statuses = [
  { id: '4', name: '待出售' },
  { id: '1', name: '上架售卖' },
  { id: '2', name: '上架隐藏' },
  { id: '3', name: '定时上架' },
  { id: '0', name: '放置仓库' },
]

/**
 * The ids are what params_type holds, and they are not in order of display: 不启用 comes first with
 * id 4. Sorting or renumbering them would attach names to the wrong stored values.
 */
export const paramKinds = [
  { id: '4', name: '不启用' },
  { id: '2', name: '填充式模版' },
  { id: '0', name: '固定模版' },
  { id: '3', name: '自定义' },
  { id: '1', name: '上传图片' },
]

export function state({ page }: RowContext): Section {
  const { goods } = page.form
  // The choice to sell at the till only is kept for physical goods outside a merchant's page and
  // its operator's.
  const own = !page.merchOperator && !page.merch && isType(goods, goodsKind.physical)
  // The waiting and timed states each bring a time of their own, sale_time or putaway_time. Taking
  // goods down on a timer is independent of the state, so its time can stand beside either.
  return {
    title: '商品状态',
    cells: [
      own && { title: '售卖方式', field: 'selling_type', choices: texts('正常售卖', '仅收银台售卖') },
      { title: '商品状态', field: 'status', choices: statuses, sheetTitle: '请选择' },
      is(goods.status, goodsStatus.waiting) && { title: '出售时间', star: true, field: 'sale_time', time: 'second' },
      is(goods.status, goodsStatus.timed) && { title: '上架时间', star: true, field: 'putaway_time', time: 'second' },
      onOff('定时下架', 'auto_warehouse'),
      is(goods.auto_warehouse, 1) && { title: '下架时间', star: true, field: 'auto_warehouse_time', time: 'second' },
    ],
  }
}

export function details({ page, open }: RowContext): Section {
  const { goods } = page.form
  const { carrier, supply } = page
  // The params cell gets its open handler by spreading: for carried or supplied goods the spread
  // value is false, which adds no key, and the cell then just shows the name. An unknown
  // params_type shows an empty text.
  return {
    title: '商品详情',
    cells: [
      {
        title: '商品参数',
        shown: paramKinds.find(kind => is(goods.params_type, kind.id))?.name ?? '',
        ...(!carrier && !supply && { open: () => open('params') }),
        notes: [carrier && '带货商品，不支持调整商品参数'],
      },
      {
        title: '商品详情',
        shown: goods.content ? '已填写' : '未填写',
        open: () => open('editor'),
        notes: [carrier && '带货商品，可自定义商品详情'],
      },
      { title: '商品详情视频', slot: 'detailVideo', wide: true },
    ],
  }
}

const opened = texts('关闭', '开启')

export function promotion({ page: { form, poster_list } }: RowContext): Section {
  // Video and live room are switched separately and keep separate ids, so turning one on does not
  // ask for the fields of the other.
  const video = is(form.video_signal_switch, 1)
  const live = is(form.video_live_signal_switch, 1)
  return {
    title: '推广设置',
    cells: [
      { title: '商品海报', field: 'poster_id', choices: poster_list, search: true, none: '不启用' },
      cellOf(form, {
        title: '关联视频号',
        field: 'video_signal_switch',
        choices: opened,
        notes: ['此功能仅支持微信小程序'],
      }),
      video && cellOf(form, { title: '视频号id', star: true, field: 'video_signal_id', input: 'text', max: 100 }),
      video && cellOf(form, { title: '视频id', star: true, field: 'video_id', input: 'text', max: 200 }),
      cellOf(form, { title: '视频号直播间', field: 'video_live_signal_switch', choices: opened }),
      live && cellOf(form, { title: '视频号id', star: true, field: 'video_live_signal_id', input: 'text', max: 100 }),
    ],
  }
}

export function others({ page: { form, form_list, carrier, supply } }: RowContext): Section | undefined {
  const { goods } = form
  // Wholesale goods have none of these settings, so the section is dropped and not left empty.
  if (isType(goods, goodsKind.wholesale)) return undefined
  // The goods code stands here for bookings alone, because prices returns no section for them. For
  // the cart field note the direction: disable_add_cart offers 开启 first, and 开启 is also the text
  // when nothing is chosen.
  return {
    title: '其他设置',
    cells: [
      isType(goods, goodsKind.booking) && {
        title: '商品编码',
        field: 'goods_code',
        input: 'text',
        placeholder: '请填写商品编码',
      },
      {
        title: '商品表单',
        field: 'form_id',
        choices: form_list,
        search: true,
        none: '无',
        locked: carrier || supply,
        notes: [carrier && '带货商品，不支持调整商品表单'],
      },
      isType(goods, goodsKind.physical) && {
        title: '加入购物车',
        field: 'disable_add_cart',
        choices: texts('开启', '关闭'),
        none: '开启',
        notes: ['关闭后，该商品的详情页将不显示加入购物车按钮'],
      },
      isType(goods, goodsKind.cardSecret) && {
        title: '显示使用说明',
        field: 'is_virtual_card_intro_hidden',
        choices: texts('显示', '隐藏'),
        sheetTitle: '显示说明',
      },
    ],
  }
}
