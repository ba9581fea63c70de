/*
 * Runs the same receipt once for a store and once for a merchant, and checks that the piece lands
 * in that holder's stock and that the request names the owner.
 */
import { expect, test } from '../app'
import type { Place } from '../app'
import { card, named, scan, stockOf } from './steps'

/**
 * `holder` finds the stock row, `owner` is what the request must carry. For the merchant the two
 * differ: 90000 against a `shop_id` of 101.
 */
const places: [label: string, place: Place, holder: number, goods: string, owner: Record<string, unknown>][] = [
  ['多门店-禾木生活·滨江店', { store: 1001 }, 1001, '云南小粒咖啡豆', { store_id: 1001 }],
  ['多商户-果然鲜水果档', { as: 'merchant' }, 90000, '麒麟西瓜', { shop_id: 101 }],
]

for (const [label, place, holder, title, owner] of places)
  test(`${label} keeps its own stock and no other`, async ({ app, shop }) => {
    const goods = named(shop, title)
    const [real, sale] = stockOf(shop, goods, holder)
    await app.open('/pages/dashboard/index', place)
    await app.tap('进销存')
    await app.sees(label, '库存统计')
    await expect(app.screen.getByRole('button', { name: label })).toBeHidden()
    await expect(app.screen.getByText('门店调拨')).toHaveCount(place.as ? 0 : 1)
    await app.tap('入库管理')
    await app.tap('创建入库单')
    await scan(app, goods.goods_code)
    await expect(card(app, title)).toContainText(`当前实际库存：${real}`)
    await app.tap('确认入库')
    await app.answer('确定')
    await expect(app.notice).toHaveText('入库成功')
    // A scan without a typed quantity counts as 1, in both figures.
    expect(stockOf(shop, goods, holder)).toEqual([real + 1, sale + 1])
    expect(shop.calls.findLast(call => call.route.endsWith('/stock/add'))?.query).toMatchObject(owner)
  })
