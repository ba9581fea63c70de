import { sameId } from '@/utils/flags'

/** What a list is narrowed down to: field to value, as its query sends them. */
export type FilterValues = Record<string, string | number>

export interface FilterChoice {
  key: string | number
  name: string
  /** a small mark beside the name */
  tag?: string
  /** the name in the drawer's cell, where it differs */
  shown?: string
}

export interface ChoiceCell {
  title: string
  field: string
  choices: FilterChoice[]
}

export interface TextCell {
  title: string
  field: string
  placeholder: string
}

/** A span of time, with the kind of time where there are several. */
export interface RangeCell {
  title: string
  from: string
  until: string
  kinds?: { field: string; choices: FilterChoice[] }
  /** offers today, yesterday, 7 and 30 days */
  quick?: boolean
}

export type FilterCell = ChoiceCell | TextCell | RangeCell

/** The name of what was chosen; the lists of the server and the values of the app may write a key differently. */
export function chosenName(choices: FilterChoice[], value: unknown, missing = '全部') {
  const choice = choices.find(({ key }) => sameId(key, value))
  return choice?.shown ?? choice?.name ?? missing
}
