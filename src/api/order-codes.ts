/** The codes of an order that the app acts on. They arrive as numbers or as texts: compare them with `is`. */
export const orderStatus = { unpaid: '0', paid: '1', atCounter: '1.5', sent: '2', finished: '3', closed: '-1' } as const

/** What is sold: a goods type, or a kind of order with a page of its own. */
export const goodsKind = {
  physical: 1,
  virtual: 2,
  cardSecret: 3,
  timeCard: 7,
  wholesale: 8,
  booking: 9,
  room: 10,
  giftpackage: 13,
  benefit: 14,
  weighed: 18,
  service: 19,
  water: 21,
  waterTicket: 22,
} as const

/** The sales activity or channel. */
export const orderType = {
  flashSale: 1,
  group: 2,
  exchange: 3,
  bargain: 4,
  presale: 5,
  community: 6,
  live: 7,
  wholesale: 8,
  chain: 9,
  booking: 10,
  form: 11,
  collectionCode: 12,
  luckyGroup: 15,
  room: 16,
  memberCard: 18,
  knowledge: 19,
  service: 24,
  serviceFee: 25,
  videoShop: 30,
  water: 35,
} as const

export const payType = { onDelivery: 3, coins: 280, transfer: 370 } as const

/** Ways to pay whose money does not go back through the app: before the goods leave, and while they wait for pickup. */
export const keepsMoney = {
  unsent: [payType.onDelivery, 200, 210, 270, payType.coins],
  atCounter: [payType.onDelivery, 270, payType.coins],
}

/** Where an order was placed. */
export const createFrom = { cashier: 6 } as const

export const dispatchType = { express: 1, pickup: 2, city: 3 } as const

/** Who carries a city delivery: the shop itself, its delivery application, or one of several couriers. */
export const cityCarrier = { shop: 0, application: 2, couriers: 8 } as const

/** How far a courier is with a city delivery; none was asked while it is empty. */
export const courierState = { asked: 1 } as const

/** Sorting that still goes on, and the states in which an order that waits for pickup can be refunded all the same. */
export const sorting = { unfinished: [0, 1], refundable: [0, 1, -2] }

/** The state of a line's after-sale case. */
export const caseState = { open: 1, settled: 2 } as const

export const refundType = { refund: '1', return: '2', exchange: '3' } as const

/** How far an after-sale case has come, and how it ended. */
export const refundStatus = {
  withdrawn: '-2',
  refused: '-1',
  open: '0',
  done: '1',
  agreed: '3',
  returned: '4',
  replaced: '5',
} as const

/** The steps of an after-sale case, of which each type takes its own. */
export const refundStep = { applied: 1, handled: 2, returned: 3, replaced: 4, finished: 5 } as const

export const serviceStatus = { unassigned: 0, waiting: 1, running: 2, finished: 3 } as const

/** Where the answers that came with a booking are shown: with each of its codes, or once for the order. */
export const bookingAnswers = { byCode: 2, once: 3 } as const
