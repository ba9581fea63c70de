import { sameId } from '@/utils/flags'
import type { Id } from './choices'
import { namedNodes, readTree } from './tree'

/** What a list is narrowed down to: field to value, as its query sends them. */
export type FilterValues = Record<string, Id | Id[]>

export interface FilterChoice {
  id: Id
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
  /** puts a row "全部" with the empty id first */
  all?: boolean
  search?: boolean
  /** any number of choices; the value is their list */
  multiple?: boolean
  /** the sheet's title, where it is not the usual one */
  ask?: string
}

/** Any number of a tree's nodes, such as the goods categories; the value is the list of their ids. */
export interface TreeCell {
  title: string
  field: string
  tree: object[]
  ask?: string
}

export interface TextCell {
  title: string
  field: string
  placeholder: string
}

/** A span of time or of numbers. */
export interface RangeCell {
  title: string
  from: string
  until: string
  /** what the ends are: times to the second unless said otherwise */
  of?: 'second' | 'date' | 'number'
  /** the kind of time where there are several */
  kinds?: { field: string; choices: FilterChoice[] }
  /** offers today, yesterday, 7 and 30 days */
  quick?: boolean
}

/** A choice that its page makes in a sheet of its own. */
export interface OwnCell {
  title: string
  shown: string
  open: () => unknown
}

export type FilterCell = ChoiceCell | TreeCell | TextCell | RangeCell | OwnCell

/** The choices under a value; the lists of the server and the values of the app may write an id differently. */
export const chosen = (choices: FilterChoice[], value: FilterValues[string] | undefined) =>
  choices.filter(({ id }) => [value].flat().some(one => sameId(id, one)))

export const chosenName = (choices: FilterChoice[], value: FilterValues[string] | undefined, missing = '全部') =>
  chosen(choices, value)
    .map(choice => choice.shown ?? choice.name)
    .join('/') || missing

export const treeName = ({ tree, field }: TreeCell, values: FilterValues) =>
  namedNodes(readTree(tree, 'id', 'title'), values[field])
    .map(node => node.name)
    .join('/') || '全部'
