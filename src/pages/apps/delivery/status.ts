/*
 * Gives delivery notes and the points of a route their tags, and a note the actions that move it
 * on. A waiting note can be started, and one under way can be cancelled or marked as delivered.
 * Nothing is kept here, so tags and actions follow from the status passed in.
 */
import { cancelDelivery, completeDelivery, DeliveryNoteStatus, RouteStoreStatus, startDelivery } from '@/api/delivery'
import type { DeliveryNote, DeliveryStoreInfo } from '@/api/delivery'
import type { Scalar } from '@/api/endpoint'
import type { ActionList } from '@/components/base/ActionBar.vue'
import type { RowMark } from '@/components/base/InfoRows.vue'
import { placeMark } from '@/components/biz/marks'
import { is } from '@/utils/flags'

interface Look {
  text: string
  /** the colour of its tag */
  look: 'warning' | 'success' | 'grey' | ''
}

/**
 * Stands for any state that the two functions below do not recognise, a missing one included.
 */
const waits: Look = { text: '待配送', look: 'warning' }
const isUnderWay: Look = { text: '配送中', look: '' }

export function noteLook({ status }: { status?: Scalar }): Look {
  if (is(status, DeliveryNoteStatus.delivered)) return { text: '已送达', look: 'success' }
  return is(status, DeliveryNoteStatus.underWay) ? isUnderWay : waits
}

/**
 * A point has a state that a note lacks, nothing to bring, and none for being delivered.
 */
export function pointLook({ status }: { status?: Scalar }): Look {
  if (is(status, RouteStoreStatus.nothing)) return { text: '无货待送', look: 'grey' }
  return is(status, RouteStoreStatus.underWay) ? isUnderWay : waits
}

/** How a note goes on. The list or the page that it stands in shows what became of it. */
export function noteActions({ status, name, gen_num }: Omit<DeliveryNote, 'id'>, id: Scalar): ActionList {
  // Three lines: the question, then the number and the name of the note, so that the person sees
  // which one is meant.
  const ask = (question: string) => `${question}\n${gen_num}\n${name}`
  if (is(status, DeliveryNoteStatus.waiting))
    return [
      { text: '开始配送', ask: ask('货物已全部装车并开始配送吗？'), send: () => startDelivery({ id }), success: '' },
    ]
  // A delivered note has no further step, and neither has one in an unknown state, even though
  // `noteLook` tags the latter as waiting.
  if (!is(status, DeliveryNoteStatus.underWay)) return []
  return [
    { text: '取消配送', look: 'danger', ask: ask('取消配送吗？'), send: () => cancelDelivery({ id }), success: '' },
    { text: '标记送达', ask: ask('货物已送达该自提点吗？'), send: () => completeDelivery({ id }), success: '' },
  ]
}

/**
 * May be called without a store; the name then falls back to an empty text.
 */
export const storeMark = ({ name, address, address_lat, address_lng }: DeliveryStoreInfo = {}): RowMark | undefined =>
  placeMark({ lat: address_lat, lng: address_lng, detail: address }, name ?? '')
