// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { ref, shallowRef } from 'vue'
import type { BackstageCalculateResult, BackstageOrderParams, SelectedGoodsEntry } from '@/api/backstage'
import { useOrderPrice } from './useOrderPrice'

/**
 * One piece without an option, so total and price agree. The cast covers the fields left out.
 */
const entry = (goods_id: number, price: number) =>
  ({
    goods_id,
    id: 0,
    name: '',
    title: '',
    price,
    quantity: 1,
    total: price,
    stock: 9,
  }) as unknown as SelectedGoodsEntry

/** A server that numbers the lines by their goods, so that they come in another order. */
async function calculate({ goods_info = [] }: BackstageOrderParams) {
  const lines = goods_info.map(line => ({ ...line, price: line.price ?? line.price_unit }))
  const pay_price = lines.reduce((sum, { price }) => sum + Number(price), 0)
  // Integer keys are listed in ascending order: goods 20 and 10 go in, 10 and 20 come out.
  const order = { pay_price, goods_info: Object.fromEntries(lines.map(line => [line.goods_id, line])) }
  return { error: 0, order } as unknown as BackstageCalculateResult & { error: 0 }
}

test.each(['refreshFreight', 'applyBenefit'] as const)(
  'an agreed price stays with its goods, also when it is typed during %s',
  async during => {
    const entries = ref([entry(20, 100), entry(10, 5)])
    const family = { calculate, dispatch: () => 1, freight: true, folder: '' }
    const price = useOrderPrice(family, { member: shallowRef(), entries, things: () => true })
    await price.calculate()
    const counted = price[during]()
    // Called before `counted` is awaited, so the price changes while that request is still under
    // way.
    price.changePrice(0, 80)
    await counted
    // `changePrice` hands back no promise, hence the waiting. 80 + 5 makes 85; matched by
    // position, the deal would land on goods 10 and give 80 + 100 = 180.
    await vi.waitFor(() => expect(price.order.value).toMatchObject({ pay_price: 85 }))
    expect(entries.value.map(({ total }) => total)).toEqual([80, 5])
  },
)
