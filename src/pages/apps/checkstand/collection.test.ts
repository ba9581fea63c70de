// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { checkstandAddCollectionGoods, checkstandCreate } from '@/api/checkstand'
import { openLine, timers } from '../../../../tests/cashier/line'
import type { LineFault } from '../../../../tests/cashier/line'
import { classifyPaymentCode } from './codes'
import { createCollection } from './collection'
import type { OpenCollection } from './collection'

// vi.mock is hoisted above the imports, so the API functions already talk to the fake line when
// they load. The factory imports it itself, as it can't use the names imported above.
vi.mock('@/utils/request', () => import('../../../../tests/cashier/line'))

// The edges of the rules: wechat codes have exactly 18 digits, so 17 fail; alipay codes have 16 to
// 24, so 25 fail.
test.each([
  ['130000000000000001', 'wechat'],
  ['2800000000000001', 'alipay'],
  ['280000000000000001', 'alipay'],
  ['13000000000000001', undefined],
  ['2800000000000000000000001', undefined],
])('the code %s belongs to %s', (code, wallet) => expect(classifyPaymentCode(code)).toBe(wallet))

const C = '/shop/apps/checkstand/console'
const steps = {
  add: `POST ${C}/statements/add-collection-goods`,
  create: `POST ${C}/statements/create`,
  pay: `POST ${C}/pay/index`,
  status: `GET ${C}/pay/get-status`,
  confirm: `POST ${C}/statements/confirm`,
  success: `GET ${C}/pay/pay-success`,
  cancel: `POST ${C}/statements/cancel-order`,
}
const paying = '130000000000000001'
const never = '130000000000000009'

let line: ReturnType<typeof openLine>
// Clock and line are new for each test, but the promise that collection.ts keeps in closing
// belongs to the module and outlasts them.
beforeEach(() => {
  vi.useFakeTimers()
  line = openLine()
})

/**
 * The page's answers go into one list, so that tests can compare order and number of messages.
 * push returns the new length, at least 1: compared with < 0 it makes agree refuse, with > 0 it
 * makes giveUp consent.
 */
function open(told: string[], saved: { open?: OpenCollection } = {}) {
  return createCollection({
    ...timers,
    // A copy, because the collection goes on changing its own object: saved shows what was handed
    // over at the last keep, and keep without an argument empties it.
    keep: now => (saved.open = now && { ...now }),
    paid: price => void told.push(`paid ${price}`),
    agree: async price => told.push(`not ${price}`) < 0,
    giveUp: async () => told.push('left') > 0,
    // another dialog closes the first one before it was read
    late: async price => told.push(`late ${price}`) > 0 && told.filter(text => text.startsWith('late')).length > 1,
    async linger(_, ask) {
      while (!(await ask())) await new Promise(resolve => setTimeout(resolve, 5000))
    },
    expired: async () => void told.push('expired'),
    say: text => text && told.push(text),
  })
}

const seconds = (count: number) => vi.advanceTimersByTimeAsync(count * 1000)

test('a payment is told with the first question that hears of it, and closes the books once', async () => {
  const told: string[] = []
  void open(told).start('12.30', paying, 'wechat')
  await seconds(10)
  expect(told).toEqual(['paid 12.30'])
  expect([steps.status, steps.confirm, steps.success].map(line.asked)).toEqual([2, 1, 1])
  expect(line.money()).toEqual([1230])
})

const faults = Object.keys(steps).flatMap(step => (['drop', 'lose'] as LineFault[]).map(fault => ({ step, fault })))
test.each(faults)(
  'a collection whose $step meets "$fault" is told as it is, and paid once',
  async ({ step, fault }) => {
    const told: string[] = []
    const collection = open(told)
    line.fail(steps[step as keyof typeof steps], fault)
    void collection.start('12.30', paying, 'wechat')
    await seconds(5)
    // what never reached the platform waits for the clerk
    if (collection.state.step === 'waiting') await collection.cancel()
    await seconds(1)
    expect(collection.state.step).toBe('ready')
    // A fault in the preparations ends the attempt by itself, one in the payment may need the
    // cancel above. Where no money moved, a second attempt must go through.
    if (!line.money().length) {
      expect(told).not.toContain('paid 12.30')
      void collection.start('12.30', paying, 'wechat')
      await seconds(5)
    }
    expect(told.filter(text => text === 'paid 12.30')).toHaveLength(1)
    expect(line.money()).toEqual([1230])
  },
)

// The count starts at 1 and rises with each tick after the first answer, so ticks 1 to 30 ask and
// tick 31 expires. expired resolves at once here, and the cancel follows.
test('who never pays is asked 30 times, then the collection is cancelled', async () => {
  const told: string[] = []
  void open(told).start('5', never, 'wechat')
  await seconds(29)
  expect(told).toEqual([])
  await seconds(30)
  expect(told).toEqual(['expired', '取消成功'])
  expect(line.asked(steps.status)).toBe(30)
})

// Without an answer the count stays at 1, so 35 seconds don't expire it. The lost cancel leaves
// the collection open but unwanted, and look checks for money before it cancels again.
test('on a dead line nothing is told as failed, and the money is told once it is known', async () => {
  const told: string[] = []
  const collection = open(told)
  line.fail(steps.status, ...Array<LineFault>(40).fill('drop'))
  void collection.start('5', paying, 'wechat')
  await seconds(35)
  line.fail(steps.cancel, 'drop')
  await collection.cancel()
  expect(collection.state).toMatchObject({ step: 'waiting', unwanted: true, offline: true })
  line.shop.payments.at(-1)!.looks = 1
  await seconds(10)
  expect(told).toEqual(['paid 5'])
})

// The two direct calls play the other phone. The order is withdrawn without a cancel from this
// clerk, so the text differs from '取消成功'.
test('what another phone has taken the place of is not waited for', async () => {
  const told: string[] = []
  void open(told).start('5', never, 'wechat')
  await seconds(2)
  await checkstandAddCollectionGoods({ price: '6', from: 'assistant' })
  await checkstandCreate({ coupon_id: 0, credit: 0, remove_zero: 0, gift_data: {} })
  await seconds(1)
  expect(told).toEqual(['收款已被取消'])
})

// The order comes back with 99.00 against 12.30 typed. agree refuses here, so the order is
// cancelled before any payment is sent.
test('the customer pays what was typed, also when another phone has typed meanwhile', async () => {
  const told: string[] = []
  const collection = open(told)
  line.fail(steps.create, 'late')
  void collection.start('12.30', paying, 'wechat')
  await seconds(1)
  line.shop.collections[0]!.price = '99.00'
  await seconds(14)
  expect([told, collection.state.step]).toEqual([['not 99.00'], 'ready'])
  expect(line.money()).toEqual([])
})

// The slow mark comes after 8 seconds, hence the check at 9. Later the hanging confirm holds back
// only the next start, which awaits closing, not the message about the money.
test('preparations that take long can be called off, and the money is told before the books are closed', async () => {
  const told: string[] = []
  const collection = open(told)
  line.fail(steps.create, 'hang')
  void collection.start('12.30', paying, 'wechat')
  await seconds(9)
  expect(collection.state.slow).toBe(true)
  await collection.cancel()
  expect(collection.state.step).toBe('ready')
  line.fail(steps.confirm, 'hang')
  void collection.start('12.30', paying, 'wechat')
  await seconds(3)
  expect(told).toEqual(['paid 12.30'])
  // the next amount waits for the books
  void collection.start('5', paying, 'wechat')
  await seconds(4)
  expect(line.money()).toEqual([1230])
  await seconds(6)
  expect(line.money()).toEqual([1230, 500])
})

// After a refused cancel the status is asked once more and shows the money, so no cancellation is
// told.
test('a cancel that comes too late is a sale', async () => {
  const told: string[] = []
  const collection = open(told)
  void collection.start('5', paying, 'wechat')
  await seconds(1.5)
  line.shop.payments.at(-1)!.looks = 1
  line.fail(steps.cancel, 'refuse')
  await collection.cancel()
  expect(told).toEqual(['paid 5'])
  expect(line.money()).toEqual([500])
})

// The first refused cancel goes back to waiting; the second asks giveUp, which consents here. end
// then empties what was saved.
test('what the platform knows nothing of any more holds nobody up for ever', async () => {
  const saved: { open?: OpenCollection } = {}
  const told: string[] = []
  const collection = open(told, saved)
  void collection.start('5', never, 'wechat')
  await seconds(2)
  line.shop.payments.length = 0
  await collection.cancel()
  expect(collection.state.step).toBe('waiting')
  await collection.cancel()
  expect(told.at(-1)).toBe('left')
  expect([collection.state.step, saved.open]).toEqual(['ready', undefined])
})

// late answers false the first time, so linger asks again 5 seconds later and the same sum is told
// twice.
test('a customer who pays after the clerk has given up is heard of until somebody has read it', async () => {
  const told: string[] = []
  const collection = open(told)
  line.fail(steps.cancel, 'refuse', 'refuse')
  void collection.start('12.50', never, 'wechat')
  await seconds(2)
  await collection.cancel()
  await collection.cancel()
  expect([told, collection.state.step]).toEqual([['left'], 'ready'])
  line.shop.payments.at(-1)!.looks = 1
  await seconds(20)
  expect(told).toEqual(['left', 'late 12.50', 'late 12.50'])
})

// At most three unanswered questions may be under way, so no fourth goes out, and the count stays
// at 1 until the first answer is there.
test('the half minute begins with the first answer of a slow platform', async () => {
  const told: string[] = []
  line.fail(steps.status, ...Array<LineFault>(3).fill('late'))
  void open(told).start('5', never, 'wechat')
  await seconds(40)
  expect(told).toEqual([])
  await seconds(5)
  expect(told).toEqual(['expired', '取消成功'])
})

// The cancel finds no order yet and just ends the attempt. When create answers, start sees that it
// was left and nothing new has begun, and cancels the order itself.
test('an order that comes when its collection was called off is cancelled', async () => {
  const collection = open([])
  line.fail(steps.create, 'late')
  void collection.start('12.30', paying, 'wechat')
  await seconds(9)
  await collection.cancel()
  await seconds(4)
  expect(line.shop.payments.map(({ state }) => state)).toEqual(['cancelled'])
})

// Order, wallet and price are kept before the payment is sent, and resume needs no more than these
// to ask for the status.
test('what was open when the app closed is found again', async () => {
  const saved: { open?: OpenCollection } = {}
  const first = open([], saved)
  void first.start('8.80', paying, 'wechat')
  await seconds(0.5)
  first.close()
  expect(JSON.stringify(saved)).not.toContain(paying)
  const told: string[] = []
  void open(told, saved).resume(saved.open!)
  await seconds(3)
  expect(told).toEqual(['paid 8.80'])
  expect(saved.open).toBeUndefined()
})
