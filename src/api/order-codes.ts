/** The codes of an order that the app acts on. They arrive as numbers or as texts: compare them with `is`. */
export const orderStatus = { unpaid: '0', paid: '1', atCounter: '1.5', sent: '2', finished: '3', closed: '-1' } as const

/** What is sold: a goods type, or a kind of order with a page of its own. */
export const goodsKind = {
  virtual: 2,
  booking: 9,
  room: 10,
  giftpackage: 13,
  weighed: 18,
  service: 19,
  water: 21,
} as const

/** The sales activity or channel. */
export const orderType = {
  group: 2,
  exchange: 3,
  presale: 5,
  collectionCode: 12,
  luckyGroup: 15,
  room: 16,
  knowledge: 19,
  service: 24,
  serviceFee: 25,
  videoShop: 30,
  water: 35,
} as const

export const payType = { onDelivery: 3, coins: 280, transfer: 370 } as const

export const dispatchType = { express: 1, pickup: 2, city: 3 } as const

/** The state of a line's after-sale case. */
export const caseState = { open: 1, settled: 2 } as const

export const refundType = { refund: '1', return: '2', exchange: '3' } as const
