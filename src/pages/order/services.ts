/*
 * Decides what the order page shows and offers for a booked service. The state of the service
 * selects both its buttons, through serviceActions, and its rows, through serviceRows; the
 * person's rights limit the buttons further. An extra fee starts as newFee, is checked by feeFault
 * before it goes out as a NewFee, and an existing one is put into words by addedTime. All
 * functions are pure, so the caller carries out the actions and shows the faults.
 */
import type { BookedService, DetailOrder, ServiceFee } from '@/api/order-detail'
import { dispatchType, serviceStatus } from '@/api/order-codes'
import type { InfoRow, RowList } from '@/components/base/InfoRows.vue'
import { placeMark } from '@/components/biz/marks'
import { isAmount } from '@/utils'
import { is } from '@/utils/flags'

/** What the confirm sheet asks before a booked service begins, and before it ends. */
export const serviceSteps = {
  [serviceStatus.waiting]: {
    type: 'bookease1',
    title: '确认服务开始',
    message: '请与买家确认服务已开始',
    confirm: '确认开始',
  },
  [serviceStatus.running]: {
    type: 'bookease2',
    title: '确认服务完成',
    message: '请与买家确认服务已完成',
    confirm: '确认完成',
  },
} as const

/**
 * What a button does, apart from its title: 'step' stands for both beginning and ending, and
 * serviceSteps has the texts for each by state.
 */
export type ServiceAction = 'step' | 'staff' | 'refund' | 'fee'

/** What this person can do with a booked service, by its state. */
export function serviceActions({ status }: BookedService, may: Record<'manage' | 'refund', boolean>) {
  // One row for each button; their order here is the order on the page. A state without a row,
  // such as finished, offers nothing.
  const actions: [state: number, title: string, does: ServiceAction, allowed: boolean][] = [
    [serviceStatus.waiting, '服务开始', 'step', may.manage],
    [serviceStatus.waiting, '更换人员', 'staff', may.manage],
    [serviceStatus.waiting, '取消并退款', 'refund', may.refund],
    [serviceStatus.running, '服务完成', 'step', may.manage],
    [serviceStatus.running, '增收费用', 'fee', may.manage],
  ]
  return actions.filter(([state, , , allowed]) => allowed && is(status, state))
}

/**
 * addedTime finds a unit by its position, so each id must equal its index in this list.
 */
export const feeUnits = [
  { id: 0, name: '分钟' },
  { id: 1, name: '小时' },
  { id: 2, name: '天' },
]

/**
 * Hour is a number of units, not always hours: 2 with unit 0 reads '加钟2 分钟'. A unit outside the
 * list reads as days.
 */
export const addedTime = ({ hour, unit }: ServiceFee) => `加钟${hour} ${feeUnits[Number(unit)]?.name ?? '天'}`

export interface FeeForm {
  name: string
  price: string
  hour: string
  unit: number
}

export const newFee = (): FeeForm => ({ name: '', price: '', hour: '', unit: 0 })

/**
 * Gives the first fault only, in the order name, price, time; undefined means the fee can be sent.
 */
export function feeFault({ name, price, hour }: FeeForm): string | undefined {
  if (!name.trim()) return '请填写费用名称'
  // Zero and less are refused, and so are three decimals or more: '0.004' is above 0 but matches
  // the pattern.
  if (!isAmount(price) || !(Number(price) > 0) || /\.\d{3}/.test(price)) return '请填写正确费用金额'
  // '0' is accepted, for a fee that adds no time; an empty field is not.
  return isAmount(hour) ? undefined : '请填写延长服务'
}

/** Where the services of an order take place. */
export const placeRows = (order: DetailOrder): RowList => [
  { label: '服务方式：', value: order.dispatch_type_text, empty: '-' },
  {
    label: is(order.dispatch_type, dispatchType.pickup) ? '服务门店：' : '服务地址：',
    value: order.address_full,
    empty: '-',
    mark: placeMark(order.address_info, order.buyer_name),
  },
]

export function serviceRows(service: BookedService, chooseStaff?: () => void): RowList {
  const { unassigned, waiting, running, finished } = serviceStatus
  // Shared by both forms of the row below; the slot name lets the page draw it in its own way.
  const staff: InfoRow = { label: '服务人员：', value: service.name, empty: '-', slot: 'staff' }
  // Staff can be tapped only until the service begins. The start shows once it is running, the end
  // once it is finished; rows that don't apply are false.
  return [
    { label: '预约码：', value: service.base_code, empty: '-' },
    { label: '状态：', value: service.status_text, empty: '-' },
    { label: '预约时间：', value: service.start_time, empty: '-' },
    is(service.status, unassigned, waiting) ? { ...staff, onTap: chooseStaff } : staff,
    is(service.status, running, finished) && { label: '服务开始：', value: service.job_start_time, empty: '-' },
    is(service.status, finished) && { label: '服务结束：', value: service.job_end_time, empty: '-' },
  ]
}

/** What a booked service costs besides, as it is sent. */
export interface NewFee {
  /** of the booked service */
  id: number | string
  name: string
  price: number | string
  /**
   * Counted in the unit below.
   */
  hour: number
  unit: number | string
}
