/** An answer that the shop keeps ready. */
export interface QuickReply {
  id: number | string
  content: string
  /** 1: fits what the member wrote last */
  match?: number | string
}
