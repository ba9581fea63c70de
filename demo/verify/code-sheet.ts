/*
 * Builds an HTML page that shows the sample codes of each shop as QR pictures with their kind and
 * note. codeSheet makes one section per shop, with cards for the codes used at the desk and
 * plainer ones for till and stock. Pictures are drawn asynchronously, but Promise.all returns them
 * in the order of the lists.
 */
import { toString } from 'qrcode'
import { counterCodes } from '../cashier/codes'
import { stockCodes } from '../pennoro/codes'
import type { SampleCode } from './codes'
import type { Platform } from '../sessions'
import type { Shop } from '../shop'

/** Customers' phones show orders and gifts as a link to the desk, and everything else as the bare code. */
const shown = ({ id }: Shop, { code }: SampleCode) =>
  /^(\d{12}|LB.*)$/.test(code) ? `https://demo.shop/verify?finish_code=${code}&shop_id=${id}&store_id=0` : code

/**
 * Returns SVG markup that goes straight into the page; the margin is the blank border scanners
 * need, counted in modules.
 */
const picture = (code: string) => toString(code, { type: 'svg', margin: 2 })

/**
 * The picture may hold a link, for a code of exactly twelve digits or one starting with LB, while
 * the text below it stays the bare code for typing.
 */
async function card(shop: Shop, sample: SampleCode) {
  // a card has more than one use
  const used = shop.writeOffs.some(one => one.code === sample.code && one.kind !== 'timegoods')
  // The used mark is added only if the note does not already contain 已, so that it is not said
  // twice.
  return `<li${used ? ' class="used"' : ''}>
    ${await picture(shown(shop, sample))}
    <b>${sample.kind}</b>
    <a href="/#/pages/verify/index?finish_code=${sample.code}">${sample.code}</a>
    <span>${sample.note || '可核销'}${used && !sample.note.includes('已') ? '（已核销）' : ''}</span>
  </li>`
}

/** What is scanned elsewhere: goods and members. */
async function counterCard({ kind, code, note }: SampleCode) {
  // Draws the bare code, with no link and no used mark.
  return `<li>${await picture(code)}<b>${kind}</b><span>${code}</span><span>${note}</span></li>`
}

/** A page of codes to type at the desk or to hold before its camera. */
export async function codeSheet({ shops }: Platform): Promise<string> {
  // The map starts all shops at once and yields promises, which are awaited only where the page is
  // put together.
  const sections = shops.map(async shop => {
    const cards = await Promise.all(shop.sampleCodes.map(sample => card(shop, sample)))
    // An empty list gives an empty string, so no heading stands without cards.
    const part = async (title: string, codes: SampleCode[]) =>
      codes.length ? `<h3>${title}</h3><ul>${(await Promise.all(codes.map(counterCard))).join('')}</ul>` : ''
    const [till, stock] = [await part('收银台', counterCodes(shop)), await part('进销存', stockCodes(shop))]
    return `<h2>${shop.name}</h2><ul>${cards.join('')}</ul>${till}${stock}`
  })
  return `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8" />
<meta name="viewport" content="width=device-width" />
<title>演示核销码</title>
<style>
  body { max-width: 1200px; margin: auto; padding: 16px; background: #f4f5f8; color: #1d2129; font: 15px/1.5 system-ui, sans-serif; }
  ul { display: grid; grid-template-columns: repeat(auto-fill, minmax(170px, 1fr)); gap: 12px; padding: 0; list-style: none; }
  li { display: flex; flex-direction: column; align-items: center; padding: 12px; border-radius: 12px; background: #fff; text-align: center; }
  svg { width: 150px; }
  a { color: #1f6ded; font-variant-numeric: tabular-nums; text-decoration: none; }
  span { color: #667080; font-size: 13px; }
  .used svg, .used a { opacity: 0.25; }
</style>
<h1>演示核销码</h1>
<p>在核销台扫描二维码，或输入下方的核销码。其他店铺的核销码会被拒绝。核销后刷新本页可见结果。</p>
${(await Promise.all(sections)).join('')}
</html>`
}
