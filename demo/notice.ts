/*
 * Fills a shop with a few sample notices, built from a list of titles.
 */
import { daysAgo } from './random'
import type { Area } from './routes'

export interface Notice {
  id: number
  is_top: number
  title: string
  description: string
  thumb: string
  create_time: string
  content: string
}

declare module './shop' {
  interface Shop {
    notices: Notice[]
  }
}

const titles = [
  '元旦假期客服与结算安排',
  '新版核销台上线：扫码更快，记录更全',
  '关于规范称重商品标价的通知',
  '云打印机固件升级说明',
]

export const notice: Area = {
  seed(shop) {
    // The position decides the rest: the first is pinned, the second has a picture, and the dates
    // go back 1, 4, 7 and 10 days, so the newest comes first.
    shop.notices = titles.map((title, index) => ({
      id: shop.nextId(),
      is_top: index === 0 ? 1 : 0,
      title,
      description: '请各门店负责人及时查看并转告当班同事。',
      thumb: index === 1 ? 'demo/notice-1.svg' : '',
      create_time: `${daysAgo(index * 3 + 1)} 09:30:00`,
      content: `<p>各位商家：</p><p>${title}。具体安排请以本公告为准，如有疑问请联系在线客服。</p>`,
    }))
  },
}
