export type Id = string | number

/** The choices after a tap on one of `all`. The empty id stands for "all of them" and is held beside their own ids. */
export function toggleChoice(chosen: Id[], id: Id, all: Id[]): Id[] {
  if (id === '') return chosen.includes('') ? [] : [...all, '']
  const own = chosen.filter(one => one !== '')
  if (own.includes(id)) return own.filter(one => one !== id)
  const next = new Set([...own, id])
  return all.every(one => next.has(one)) ? [...next, ''] : [...next]
}
