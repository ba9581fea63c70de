/*
 * Joins the sorting areas into one list. The record area stands first; its seed creates the empty
 * log that picks are later written to.
 */
import type { Area } from '../routes'
import { delivery } from './delivery'
import { deliveryNotes } from './delivery-notes'
import { deposits } from './deposits'
import { sortByGoods } from './goods'
import { sortByGroup } from './groups'
import { morning } from './morning'
import { sortByOrder } from './orders'
import { sortRecords } from './records'

export const sortationAreas: Area[] = [
  sortRecords,
  morning,
  sortByOrder,
  sortByGoods,
  sortByGroup,
  deliveryNotes,
  delivery,
  deposits,
]
