import { sameId } from './flags'

type Id = string | number

/** What a server's code means; it comes as a number or as its text. */
export const labelOf = (table: Record<Id, string>, code: unknown, missing = '') => {
  const key = String(code ?? '')
  return Object.hasOwn(table, key) ? table[key]! : missing
}

/** The names of the chosen records in the order of their list. */
export const namesOf = (list: readonly object[] | null | undefined, ids: unknown, idKey = 'id', nameKey = 'name') =>
  ((list ?? []) as Record<string, unknown>[])
    .filter(item => [ids].flat().some(id => sameId(id, item[idKey])))
    .map(item => String(item[nameKey] ?? ''))
    .join('/')

/** A code table to choose from. The keys of a record are texts, the places in a list are numbers. */
export const choicesOf = (names: Record<Id, string> | string[]): { id: Id; name: string }[] =>
  Array.isArray(names)
    ? names.map((name, id) => ({ id, name }))
    : Object.entries(names).map(([id, name]) => ({ id, name }))

/** The same for tabs. */
export const tabsOf = (names: Record<Id, string>) => Object.entries(names).map(([value, title]) => ({ value, title }))

/** The text of the first rule that holds against an input. */
export const firstBroken = (rules: [broken: unknown, text: string][]) => rules.find(([broken]) => broken)?.[1]
