export type Side = 'out' | 'enter'

/** An end of a transfer or a purchase, as its page names it. */
export interface Party {
  side: Side
  /** the row of its store; the head office has none */
  store?: string
  /** the row of whom to ask there, and the fields behind it */
  contact: string
  person: string
  phone: string
  /** both fields have to be filled in */
  needed?: boolean
  /** a store's people always mean their own */
  own?: boolean
}
