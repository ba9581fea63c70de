/*
 * Seeds the links for the staff's store tab and answers the customers' addresses with small HTML
 * pages. The links exist only for a shop whose settings have has_tamsel; for others the field
 * stays undefined, and the dashboard then sends none. The address that siteOf builds for the
 * dashboard leads to the open routes here, so the path must stay the same in both.
 */
import { FileReply, answersAt, text } from '../routes'
import type { Area } from '../routes'

/** The addresses that a shop's settings put on the staff's store tab. */
interface ShopLink {
  imgUrl: string
  text?: string
  linkType: string
  [target: string]: unknown
}

declare module '../shop' {
  interface Shop {
    links?: { center_thumbs: ShopLink[]; custom_button: ShopLink[] }
  }
}

/** Where the customers' side of the shop lies. */
export const siteOf = (host = 'localhost') => `http://${host}/shop/wap/`

/**
 * One pass replaces each character by its numeric code, 60 for <, so the ampersands it writes are
 * not escaped again.
 */
const escaped = (value: unknown) => text(value).replace(/[&<>"]/g, character => `&#${character.charCodeAt(0)};`)

/**
 * Titles can contain text from the query, so they are escaped before they go into the HTML.
 */
const page = (title: unknown) =>
  new FileReply(
    'text/html; charset=utf-8',
    `<!doctype html><meta name="viewport" content="width=device-width"><title>商城</title>
<body style="margin:0;padding:28vh 24px 0;font:16px sans-serif;text-align:center;color:#1d2129">
<h1 style="font-size:22px">${escaped(title)}</h1><p style="color:#868f9c">顾客看到的商城页面</p>`,
  )

export const site: Area = {
  seed(shop) {
    if (!shop.settings.has_tamsel) return
    // Both navigation links spread this place into their own target and differ only in navType.
    const where = {
      title: '驰诚·钱江路店',
      address: '上城区钱江路 639 号',
      address_lat: 30.2436,
      address_lng: 120.2105,
    }
    const imgUrl = (number: number) => `demo/link-${number}.svg`
    shop.links = {
      center_thumbs: [
        { imgUrl: 'demo/banner-1.svg', linkType: 'diy_link', wechatLink: '/shop/wap/' },
        { imgUrl: 'demo/banner-2.svg', linkType: 'navigation', linkUrl: { ...where, navType: 2 } },
      ],
      custom_button: [
        { imgUrl: imgUrl(1), text: '技术支持', linkType: 'tel', linkUrl: '0571-88880000' },
        { imgUrl: imgUrl(2), text: '到店导航', linkType: 'navigation', linkUrl: { ...where, navType: 1 } },
        {
          imgUrl: imgUrl(3),
          text: '配件商城',
          linkType: 'miniprogram',
          nativeWxId: 'gh_demo',
          nativeWxPath: 'pages/index',
        },
        { imgUrl: imgUrl(4), text: '门店口令', linkType: 'copy_text', copytext: '', content: 'CC-1041' },
      ],
    }
  },

  open: [
    answersAt('GET /shop/wap/', () => page('欢迎光临')),
    answersAt('GET /shop/wap/pages/store', ({ query }) => page(`门店 ${text(query.id)}`)),
    answersAt('GET /shop/wap/pages/apps/navigation/detail', ({ query }) => {
      // The parameter carries an object as JSON text. If it is empty, an empty object is parsed
      // instead, since JSON.parse throws on empty text.
      const { title, address } = JSON.parse(text(query.assistant) || '{}') as Record<string, string>
      return page(`${title} ${address}`)
    }),
  ],
}
