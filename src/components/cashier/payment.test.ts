// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import type { Reply } from '@/api/endpoint'
import { addCollectionGoods, cancelOrder, createOrder } from '@/api/cashier'
import { sending } from '@/api/endpoint'
import { receive } from '../../../demo/cashier/payments'
import { openLine, timers } from '../../../tests/cashier/line'
import type { LineFault } from '../../../tests/cashier/line'
import { createPayment } from './payment'
import type { Counter, Means, OpenPayment } from './payment'

// Vitest hoists this above the imports, so the api modules that `createPayment` calls already get
// the simulated line when they load.
vi.mock('@/utils/request', () => import('../../../tests/cashier/line'))
let line: ReturnType<typeof openLine>
const P = '/shop/apps/checkstand/assistant'
const routes = {
  create: `POST ${P}/statements/create`,
  pay: `POST ${P}/pay/index`,
  codes: `POST ${P}/pay/code-qrcode`,
  status: `GET ${P}/pay/get-status`,
  cancel: `POST ${P}/statements/cancel-order`,
}
const paying = '130000000000000001'
const refused = '130000000000000000'
const never = '130000000000000009'

beforeEach(async () => {
  vi.useFakeTimers()
  line = openLine()
  // Every order needs something on the statement. The price must match the `due` that `counter`
  // reports and the 8850 in `expectSold`.
  await addCollectionGoods[sending]({ price: '88.50', collection_remark: '' })
})

interface Saved {
  open?: OpenPayment
}

/**
 * Builds a payment on a minimal page: `told` collects what the clerk hears, in order, and `saved`
 * holds what outlives the app, so that two counters can share it.
 */
function counter(told: string[], saved: Saved = {}, scan = async (): Promise<string | undefined> => paying) {
  const options: Counter = {
    type: 'order',
    open: async () => {
      const none = { remove_zero: '0', credit: '0', balanceMixPay: '0', coupon_id: [], checkstandRate: '' }
      const reply = await createOrder({ ...none, quickPaymentDiscountType: '', quickPaymentDiscountCount: '' })
      return reply.error === 0 ? { error: 0, data: { id: reply.data.order_id, due: '88.50' } } : reply
    },
    cancel: ({ cancel_id }): Promise<Reply<object>> => cancelOrder({ order_id: cancel_id }),
    scan,
    // The JSON round trip stores a copy, as real storage would: later changes to the open payment
    // show only after another `keep`. Called without a payment, it clears the entry.
    keep: open => (saved.open = open && (JSON.parse(JSON.stringify(open)) as OpenPayment)),
    ...timers,
    paid: () => void told.push('paid'),
    // `end()` also speaks when it has nothing to say; without this check, empty texts would stand
    // in `told`.
    say: text => text && told.push(text),
    // `push` returns the new length, so this is true: somebody has read it, and `linger` stops.
    late: () => told.push('late') > 0,
    agree: () => true,
    // Waits five seconds before the first question too, so a test must let more than that pass to
    // hear of late money.
    async linger(_, ask) {
      do await new Promise(resolve => setTimeout(resolve, 5000))
      while (!(await ask()))
    },
    giveUp: async () => true,
  }
  return createPayment(options)
}

const seconds = (count: number) => vi.advanceTimersByTimeAsync(count * 1000)
const sold = () => line.shop.counterSales.filter(({ order }) => order.status === '3')

/** What the clerk was told, the orders and the money always agree. */
async function expectSold(told: string[]) {
  // Only the exact word counts, so cancel texts and 'late' don't pass for a sale. A payment told
  // twice or booked twice breaks one of the two checks.
  expect(sold()).toHaveLength(told.filter(text => text === 'paid').length)
  expect(line.money()).toEqual(sold().map(() => 8850))
}

const ways: [Means, { code?: string; cash?: string }][] = [
  ['typed', { code: paying }],
  ['scan', {}],
  ['cash', { cash: '100' }],
  ['other', {}],
]
/**
 * Four steps with two faults each make 8 pairs, and with the four ways 32 cases. After 'drop' the
 * call has had no effect; after 'lose' it has, and only its answer is missing.
 */
const faults: [keyof typeof routes, LineFault][] = (['create', 'pay', 'status', 'cancel'] as const).flatMap(step =>
  (['drop', 'lose'] as LineFault[]).map((fault): [keyof typeof routes, LineFault] => [step, fault]),
)

test.each(ways.flatMap(([means, entry]) => faults.map(([step, fault]) => ({ means, entry, step, fault }))))(
  'a payment ($means) whose $step meets "$fault" is told as it is, and paid once',
  async ({ means, entry, step, fault }) => {
    const told: string[] = []
    const payment = counter(told)
    line.fail(routes[step], fault)
    void payment.start(means, entry)
    await seconds(7)
    // Cash of 100 for 88.50 stops at the change of 11.50, and 'paid' is told only once that is
    // handed back.
    if (payment.state.step === 'change') await payment.finish()
    // a scanned code that never reached the platform waits for the clerk
    if (payment.state.step === 'awaiting') {
      await payment.cancel()
      await seconds(3)
    }
    expect(payment.state.step).toBe('ready')
    await expectSold(told)
    if (sold().length) return
    // what was not paid can be paid now, and that counts once too
    void payment.start(means, entry)
    await seconds(7)
    // Closes the change of a cash payment; for one that has already ended it does nothing, as no
    // payment is open.
    await payment.finish()
    expect(sold()).toHaveLength(1)
    expect(line.money()).toEqual([8850])
  },
)

test('the money is told within one poll, and the code is kept nowhere', async () => {
  const told: string[] = []
  const saved: Saved = {}
  const payment = counter(told, saved)
  void payment.start('typed', { code: paying })
  await seconds(3.9)
  expect(told).toEqual([])
  // The code lives in a variable inside `createPayment`, not in the `OpenPayment` that is handed
  // to `keep`.
  expect(JSON.stringify(saved)).not.toContain(paying)
  await seconds(0.2)
  expect(told).toEqual(['paid'])
  expect(saved.open).toBeUndefined()
  await seconds(10)
  // The questions fall at 2 and 4 seconds. The second hears of the money and stops the poll, so
  // ten more seconds add none.
  expect(line.asked(routes.status)).toBe(2)
})

test('change is handed back also when the answer to the payment was lost', async () => {
  const payment = counter([])
  line.fail(routes.pay, 'lose')
  await payment.start('cash', { cash: '100' })
  // Without an answer to the payment, the change is worked out from the kept cash and due: 100 -
  // 88.50 = 11.50.
  expect(payment.state).toMatchObject({ step: 'change', change: '11.50' })
})

test('a refusal of what the browser has sent twice by itself is no failure', async () => {
  const told: string[] = []
  const payment = counter(told)
  // The refusal makes `refuse` ask for the status before it believes it, and that question finds
  // the money.
  line.fail(routes.pay, 'repeat')
  await payment.start('cash', { cash: '100' })
  expect(payment.state).toMatchObject({ step: 'change', change: '11.50' })
  await payment.finish()
  expect(told).toEqual(['paid'])
})

test('a refused code costs nothing and leaves the buttons free', async () => {
  const told: string[] = []
  const payment = counter(told)
  await payment.start('typed', { code: refused })
  expect(payment.state.step).toBe('ready')
  await expectSold(told)
})

test('a customer who never pays is waited for until the clerk cancels', async () => {
  const told: string[] = []
  const payment = counter(told)
  void payment.start('typed', { code: never })
  await seconds(61)
  // One question every 2 seconds makes 30 in 61 seconds.
  expect(line.asked(routes.status)).toBe(30)
  await payment.cancel()
  expect(told).toEqual(['取消支付'])
  await seconds(10)
  expect(line.asked(routes.status)).toBe(30)
  expect(line.shop.payments.at(-1)!.state).toBe('cancelled')
})

test('whoever pays while the clerk cancels has paid', async () => {
  const told: string[] = []
  const payment = counter(told)
  void payment.start('typed', { code: paying })
  await seconds(2.1)
  // The first poll has passed and the next is due at 4 seconds, so it is the question `cancel`
  // itself asks after failing that finds the money.
  receive(line.shop.payments.at(-1)!, 'wechat')
  await payment.cancel()
  expect(told).toEqual(['paid'])
  await expectSold(told)
})

test('a scanner that is closed withdraws the order', async () => {
  const told: string[] = []
  const payment = counter(told, {}, async () => undefined)
  await payment.start('scan')
  expect(told).toEqual(['取消支付'])
  expect(payment.state.step).toBe('ready')
})

test.each([
  ['typed', { code: paying }, ['paid'], 1],
  ['cash', { cash: '100' }, ['paid'], 1],
] as const)('a payment (%s) that was open when the app closed is found again', async (means, entry, after, count) => {
  const saved: Saved = {}
  const first = counter([], saved)
  line.fail(routes.pay, 'lose')
  // With this question dropped as well, the first counter can't learn the outcome before it
  // closes.
  line.fail(routes.status, 'drop')
  void first.start(means, entry)
  await seconds(0.1)
  // Closing stops the poll but doesn't call `keep`, which is why the payment is still there to
  // resume.
  first.close()
  expect(saved.open).toMatchObject({ due: '88.50' })

  const told: string[] = []
  const second = counter(told, saved)
  void second.resume(saved.open!)
  await seconds(5)
  if (second.state.step === 'change') await second.finish()
  expect(told).toEqual(after)
  expect(sold()).toHaveLength(count)
  expect(saved.open).toBeUndefined()
})

test('cash that was not booked is withdrawn, however often that is refused', async () => {
  const told: string[] = []
  const payment = counter(told)
  line.fail(routes.pay, 'drop')
  // Each refused cancel is followed by a question of its own: one poll costs two questions, hence
  // 2 after the first round and 4 after the second. The third refusal isn't reached.
  line.fail(routes.cancel, 'refuse', 'refuse', 'refuse')
  void payment.start('cash', { cash: '100' })
  await seconds(1)
  expect([payment.state.step, line.asked(routes.status)]).toEqual(['awaiting', 2])
  // the second refusal asks the clerk, who gives up
  await seconds(2)
  expect([payment.state.step, line.asked(routes.status)]).toEqual(['ready', 4])
  await expectSold(told)
})

test('a customer who pays after the clerk has given up is heard of', async () => {
  const told: string[] = []
  const payment = counter(told)
  line.fail(routes.cancel, 'refuse', 'refuse')
  void payment.start('typed', { code: never })
  await seconds(3)
  await payment.cancel()
  // The first refusal leaves the payment waiting; from the second on `giveUp` is asked, and its
  // yes hands the payment to `linger` and frees the counter.
  await payment.cancel()
  expect(payment.state.step).toBe('ready')
  receive(line.shop.payments.at(-1)!, 'wechat')
  await seconds(6)
  expect(told).toEqual(['late'])
})

test('questions without an answer leave the line to the cancel, which is repeated until it has one', async () => {
  const told: string[] = []
  const payment = counter(told)
  line.fail(routes.status, ...Array<LineFault>(20).fill('hang'))
  line.fail(routes.cancel, 'lose')
  void payment.start('typed', { code: never })
  await seconds(9)
  // Asked at 2, 4 and 6 seconds; the poll at 8 is skipped because three questions are still
  // without an answer.
  expect(line.asked(routes.status)).toBe(3)
  // Without a fault this drops the hangs that are left, so later questions are answered.
  line.fail(routes.status)
  void payment.cancel()
  await seconds(3)
  // The lost cancel leaves its text in `unwanted`. The next polled question with an answer sends
  // the cancel again, and the text is said only when that succeeds.
  expect([told, line.asked(routes.cancel)]).toEqual([['取消支付'], 2])
})

test('what was refused when nobody waited for it any more is not said', async () => {
  const told: string[] = []
  const payment = counter(told)
  line.fail(routes.pay, 'late')
  void payment.start('cash', { cash: '100' })
  // After 8 seconds the payment is asked for, found unbooked and withdrawn, which gives the one
  // message. The refusal that comes later meets a payment that is over and is ignored.
  await seconds(9)
  expect(told).toEqual(['网络曾中断，这笔款没有入账，请重新收款'])
  await seconds(4)
  expect(told).toHaveLength(1)
  expect(sold()).toHaveLength(0)
})

test('an order that comes when its payment was called off is withdrawn', async () => {
  const payment = counter([])
  line.fail(routes.create, 'late')
  void payment.start('other')
  await seconds(9)
  // During 'creating' there is no order to withdraw, so this only ends the attempt. When the order
  // arrives, `start` sees that its attempt has been left and cancels it.
  await payment.cancel()
  expect(payment.state.step).toBe('ready')
  await seconds(4)
  expect(line.shop.payments.map(one => one.state)).toEqual(['cancelled'])
})

test('three quick starts make one order', async () => {
  const payment = counter([])
  // `start` leaves 'ready' before its first await, so the second and third calls return at once.
  for (let tap = 0; tap < 3; tap++) void payment.start('other')
  await seconds(1)
  expect(line.asked(routes.create)).toBe(1)
})

test('a payment without any answer is asked for after a while', async () => {
  const told: string[] = []
  const payment = counter(told)
  line.fail(routes.pay, 'hang')
  void payment.start('typed', { code: paying })
  // At 8 seconds the payment is doubted and asked for at once; the poll starts then too, so its
  // first question comes at 10, within the next wait.
  await seconds(8.1)
  expect(payment.state.step).toBe('awaiting')
  await seconds(2)
  expect(told).toEqual(['paid'])
})
