/*
 * Finds the page behind a stock movement and opens it. A table groups the movement types by page;
 * the lookup takes the first group that has the type, and opening does nothing where there is
 * none.
 */
import type { Scalar } from '@/api/endpoint'
import { movementType } from '@/api/pennoro'
import type { StockDocument } from '@/api/pennoro'
import { useRouter } from '@/utils/router'

const { inbound, purchaseIn, purchaseBack, purchaseOut, surplus, shortage, strandedIn, discarded } = movementType
const { orderReturn, orderRecall, orderExchange, sold, transferIn, transferBack, transferOut } = movementType

/** The page that shows what has moved the stock. */
const pages: [path: string, types: number[]][] = [
  ['pennoro/warehousing/log', [inbound]],
  ['pennoro/stock/log', [purchaseIn, purchaseBack, purchaseOut]],
  ['pennoro/stocktaking/log', [surplus, shortage]],
  ['order/detail', [orderReturn, orderRecall, orderExchange, sold]],
  ['pennoro/stranded/log', [strandedIn, discarded]],
  ['pennoro/transfer/log', [transferIn, transferBack, transferOut]],
  ['pennoro/outbound/log', [movementType.outbound]],
  ['pennoro/breakage/log', [movementType.breakage]],
]

type Movement = Pick<StockDocument, 'id' | 'type' | 'order_id'>

export function movementPage({ id, type, order_id }: Movement): { path: string; query: { id?: Scalar } } | undefined {
  // `includes` compares strictly, so a type that comes as '4' has to become 4 first.
  const path = pages.find(([, types]) => types.includes(Number(type)))?.[0]
  if (!path) return undefined
  // An order's page is opened by the id of the order, not of the movement; the start of the path
  // tells which one is needed.
  return { path: `/pages/${path}`, query: { id: path.startsWith('order') ? order_id : id } }
}

/** Opens what has moved the stock; what nobody keeps a page of opens nothing. */
export function openMovement(movement: Movement) {
  const page = movementPage(movement)
  if (page) void useRouter().push(page)
}
