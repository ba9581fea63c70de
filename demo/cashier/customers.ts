import { toString } from 'qrcode'
import { money } from '../random'
import { FileReply, find, Refusal, text } from '../routes'
import type { Area, OpenCall } from '../routes'
import { memberCode } from './members'
import { receive } from './payments'

const page = (title: string, content: string) =>
  new FileReply(
    'text/html; charset=utf-8',
    `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8" />
<meta name="viewport" content="width=device-width" />
<title>${title}</title>
<style>
  body { max-width: 900px; margin: auto; padding: 24px 16px; background: #f4f5f8; color: #1d2129; font: 16px/1.5 system-ui, sans-serif; }
  ul { display: grid; grid-template-columns: repeat(auto-fill, minmax(170px, 1fr)); gap: 12px; padding: 0; list-style: none; }
  li { display: grid; padding: 12px; border-radius: 12px; background: #fff; text-align: center; overflow-wrap: anywhere; }
  .pay { display: grid; gap: 16px; text-align: center; }
  .pay strong { font-size: 40px; }
  button { height: 48px; border: 0; border-radius: 24px; background: #07a35a; color: #fff; font-size: 18px; }
  small { color: #667080; }
</style>
${content}
</html>`,
  )

function paymentOf({ platform, query }: OpenCall) {
  const shop = find(platform.shops, query.shop, '店铺不存在')
  return { shop, payment: find(shop.payments, query.id, '订单不存在') }
}

/** The codes that customers have on their phones, by how their payment ends. */
const wallets = [
  ['微信，到账', '134567890123456781'],
  ['微信，被拒绝', '134567890123456780'],
  ['微信，一直未付款', '134567890123456789'],
  ['支付宝，到账', '2812345678901234'],
]

async function card(name: string, code: string) {
  return `<li>${await toString(code, { type: 'svg', margin: 2 })}<b>${name}</b><small>${code}</small></li>`
}

/** The customer's side of the counter: a page to pay on, and codes to be scanned. */
export const customersAtTill: Area = {
  open: {
    'GET /api/demo/pay': call => {
      const { shop, payment } = paymentOf(call)
      const price = `<p>${shop.name}</p><strong>￥${money(payment.due / 100)}</strong>`
      const states = { paid: '已支付', cancelled: '商家已取消收款，没有扣款' }
      const action =
        payment.state === 'open'
          ? `<form class="pay" method="post" enctype="multipart/form-data">
              ${['shop', 'id', 'by'].map(name => `<input type="hidden" name="${name}" value="${text(call.query[name]).replace(/\W/g, '')}" />`).join('')}
              <button>确认付款</button></form>`
          : `<p>${states[payment.state]}</p>`
      return page('付款', `<div class="pay">${price}${action}</div>`)
    },

    'POST /api/demo/pay': call => {
      try {
        receive(paymentOf(call).payment, text(call.query.by) === 'ali' ? 'ali' : 'wechat')
      } catch (error) {
        if (!(error instanceof Refusal)) throw error
        return page('付款', `<div class="pay"><h1>没有扣款</h1><p>${error.message}</p></div>`)
      }
      return page('付款', '<div class="pay"><h1>付款成功</h1></div>')
    },

    'GET /api/demo/wallets': async ({ platform }) => {
      const codes = await Promise.all(wallets.map(([name, code]) => card(name!, code!)))
      const members = platform.shops.map(async ({ name, members }) => {
        const cards = members.slice(0, 6).map(one => card(`${one.nickname} ${one.mobile}`, memberCode(one)))
        return `<h2>${name}：会员码</h2><ul>${(await Promise.all(cards)).join('')}</ul>`
      })
      return page(
        '客户的付款码和会员码',
        `<h1>付款码</h1><p>末位数字决定结果：0 被拒绝，9 一直未付款，其他在第二次查询时到账。</p>
        <ul>${codes.join('')}</ul>${(await Promise.all(members)).join('')}`,
      )
    },
  },
}
