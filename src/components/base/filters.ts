import type { InputCell, LinkCell, PickCell } from './cells'
import type { Id } from './choices'

/** What a list is narrowed down to: field to value, as its query sends them. */
export type FilterValues = Record<string, Id | Id[]>

export interface FilterChoice {
  id: Id
  name: string
  /** a small mark beside the name */
  tag?: string
}

/** A span of time or of numbers. */
export interface RangeCell<T = FilterValues> {
  title: string
  from: keyof T & string
  until: keyof T & string
  /** what the ends are: times to the second unless said otherwise */
  of?: 'second' | 'date' | 'number'
  /** the kind of time where there are several */
  kinds?: { field: keyof T & string; choices: FilterChoice[] }
  /** offers today, yesterday, 7 and 30 days */
  quick?: boolean
}

/** The rows of a form, and spans. No choice stands for all. */
export type FilterCell<T = FilterValues> = PickCell<T> | InputCell<T> | LinkCell | RangeCell<T>
