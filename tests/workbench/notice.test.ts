/*
 * Follows the notices from the workbench to the list, into one of them and back.
 */
import { expect, test } from '../app'

test('the workbench leads to the notices, and one that was taken down leads back', async ({ app, shop }) => {
  await app.open()
  await app.sees('元旦假期客服与结算安排')
  await app.tap('更多')
  await app.isOn('pages/notice/index')
  await app.sees('置顶', '已经到底了')

  await app.tap('新版核销台上线：扫码更快，记录更全')
  await app.sees('简介：请各门店负责人及时查看并转告当班同事。', '各位商家：')
  await app.screen.getByRole('button', { name: '返回' }).click()

  // The list on screen still shows this notice, so the tap asks for one already gone.
  shop.shops[0]!.notices.splice(2, 1)
  await app.tap('关于规范称重商品标价的通知')
  await expect(app.notice).toHaveText('公告不存在或已被删除')
  await app.isOn('pages/notice/index')
})
