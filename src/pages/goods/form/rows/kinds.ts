import type { AnyCell, CellList, FormCell } from '@/components/base/cells'
import type { Scalar } from '@/api/endpoint'
import type { Application } from '@/api/rights'
import type { Permission } from '@/utils/access'
import { choicesOf } from '@/utils/codes'
import type { GoodsPage } from '../load'
import type { FormGoods } from '../model'

/** The pages and sheets on which the form has a part of the goods edited. */
export type Elsewhere =
  | 'specs'
  | 'options'
  | 'attach'
  | 'selffetch'
  | 'arrival'
  | 'shop_store_data'
  | 'store_data'
  | 'text'
  | 'editor'
  | 'params'
  | 'wholesale'
  | 'stairs'
  | 'gifts'
  | 'freight'
  | 'memberPrice'
  | 'dispatchMode'
  | 'payType3'
  | 'help'

export interface RowContext {
  page: GoodsPage
  /** opens what is edited elsewhere */
  open: (what: Elsewhere) => void
  can: (permission: Permission) => boolean
  hasApp: (application: Application) => boolean
}

/** Cells of the goods, and by `cellOf` those of another record. */
export type Cells = (CellList<FormGoods>[number] | AnyCell)[]

export interface Section {
  title?: string
  cells: Cells
}

/** Rows of a table whose ids count up from 0, as texts or as numbers: the server gets the kind that it knows. */
export const texts = (...names: string[]) => choicesOf({ ...names })
export const numbers = (...names: string[]) => choicesOf(names)

/** A count of what was chosen on another page. */
export const chosen = (ids: unknown, unit: string) => `${Array.isArray(ids) ? ids.length : 0}${unit}`

type Field = keyof FormGoods & string

/** A switch whose field hides what the row shows. */
export const shownSwitch = (title: string, field: Field, locked = false): FormCell<FormGoods> => ({
  title,
  field,
  switch: [0, 1],
  locked,
})

export const onOff = (title: string, field: Field): FormCell<FormGoods> => ({ title, field, switch: [1, 0] })

/** What a row says of the goods' kinds of price, delivery and so on: the names of the flags that are set. */
export const flagNames = (names: Record<string, string>, flags: Record<string, Scalar | undefined> = {}) =>
  Object.keys(names)
    .filter(key => Number(flags[key]) === 1)
    .map(key => names[key])
    .join('/')
