import { expect, test } from '../app'

test('a part of a reply that is null counts as empty', async ({ app, shop, page }) => {
  shop.next('GET /shop/manage/site/notice/list', { body: { error: 0, list: null, count: null } })
  await app.open('/pages/notice/index')
  await app.sees('抱歉，暂时没有任何公告')
  await expect(page.getByText('正在搜索公告')).toHaveCount(0)
})
