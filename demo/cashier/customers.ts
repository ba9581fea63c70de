/*
 * Serves the pages on which a customer pays from a phone. The GET route shows the amount with a
 * form, and the POST route books the money through receive. Both look the payment up again on each
 * request, so the page follows whatever state the counter has left it in.
 */
import { money } from '../random'
import { FileReply, Refusal, answersAt, find, text } from '../routes'
import type { Area, OpenCall } from '../routes'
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
  .pay { display: grid; gap: 16px; text-align: center; }
  .pay strong { font-size: 40px; }
  button { height: 48px; border: 0; border-radius: 24px; background: #07a35a; color: #fff; font-size: 18px; }
</style>
${content}
</html>`,
  )

function paymentOf({ platform, query }: OpenCall) {
  const shop = find(platform.shops, query.shop, '店铺不存在')
  return { shop, payment: find(shop.payments, query.id, '订单不存在') }
}

/** The customer's side of a collection code: a page to pay on. */
export const customersAtTill: Area = {
  open: [
    answersAt('GET /api/demo/pay', call => {
      const { shop, payment } = paymentOf(call)
      // The amount is kept in cents: a due of 1250 is handed to money as 12.5.
      const price = `<p>${shop.name}</p><strong>￥${money(payment.due / 100)}</strong>`
      const states = { paid: '已支付', cancelled: '商家已取消收款，没有扣款' }
      // Only an open payment gets a button. The query values lose everything but letters, digits
      // and underscores, so a quote can't end the attribute they stand in.
      const action =
        payment.state === 'open'
          ? `<form class="pay" method="post" enctype="multipart/form-data">
              ${['shop', 'id', 'by'].map(name => `<input type="hidden" name="${name}" value="${text(call.query[name]).replace(/\W/g, '')}" />`).join('')}
              <button>确认付款</button></form>`
          : `<p>${states[payment.state]}</p>`
      return page('付款', `<div class="pay">${price}${action}</div>`)
    }),

    answersAt('POST /api/demo/pay', call => {
      try {
        // Any wallet but ali counts as wechat. A form sent twice is refused by receive, because
        // the first one left the payment paid.
        receive(paymentOf(call).payment, text(call.query.by) === 'ali' ? 'ali' : 'wechat')
      } catch (error) {
        // Only refusals become a page; other errors go on to the caller.
        if (!(error instanceof Refusal)) throw error
        return page('付款', `<div class="pay"><h1>没有扣款</h1><p>${error.message}</p></div>`)
      }
      return page('付款', '<div class="pay"><h1>付款成功</h1></div>')
    }),
  ],
}
