/*
 * Seeds the shop's notices and serves them as a list and one at a time; the routes only read them.
 * The order of the titles matters, because the dashboard shows the first notice in its header and
 * takes the second for its pop-up.
 */
import { noticeGetDetail, noticeGetList } from '../../src/api/notice'
import type { Notice } from '../../src/api/notice'
import { daysAgo } from '../random'
import { answers, find, rows } from '../routes'
import type { Area } from '../routes'

declare module '../shop' {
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

/**
 * The paragraph with the image is written only if there is a picture.
 */
const contentOf = (title: string, picture: string) => `
<p>各位商家：</p>
<p>${title}。具体安排请以本公告为准，如有疑问请联系在线客服。</p>
${picture && `<p><img src="${picture}" alt=""></p>`}
<ul><li>请各门店负责人在三天内确认；</li><li>当班同事请留意工作台的提醒。</li></ul>`

export const notice: Area = {
  seed(shop) {
    shop.notices = titles.map((title, index) => {
      const thumb = index === 1 ? 'demo/notice-1.svg' : ''
      // The days follow from the index, 1, 4, 7 and 10 days ago, so the list runs from newest to
      // oldest.
      return {
        id: shop.nextId(),
        is_top: index === 0 ? 1 : 0,
        title,
        description: '请各门店负责人及时查看并转告当班同事。',
        thumb,
        create_time: `${daysAgo(index * 3 + 1)} 09:30:00`,
        content: contentOf(title, thumb),
      }
    })
  },

  routes: [
    answers(noticeGetList, ({ shop, query }) => rows(shop.notices, query)),
    answers(noticeGetDetail, ({ shop, query }) => ({
      data: find(shop.notices, query.id, '公告不存在或已被删除'),
    })),
  ],
}
