/*
 * Draws SVG pictures as text from nothing but the address asked for, and keeps no state. The
 * drawing functions take an address apart with a pattern and give undefined when it doesn't fit,
 * so a caller can tell a picture from an address that belongs elsewhere. The number or key in the
 * address then picks words, colours and strokes from the tables here, so the same address gives
 * the same picture again. A QR code carries its whole text in its address instead.
 */
import { create } from 'qrcode'

/**
 * Picture number n shows entry n - 1: `face-3` reads index 2, 梅. A plain string serves where one
 * character is enough; the banners need an array because their words are longer.
 */
const words: Record<string, ArrayLike<string>> = {
  face: '晓周梅新满野橘闲福风柠陈',
  goods: '奶水米葡苹肉吐糕茶咖盒洗罩桶推礼修球房影点课',
  link: '技路配令',
  banner: ['清凉一夏 空调养护', '到店路线'],
}
const shops: Record<string, string> = {
  101: '禾木',
  102: '拾光',
  103: '云栖',
  104: '驰诚',
  1001: '滨江',
  1002: '城西',
  1003: '大学',
  1041: '钱江',
  1042: '萧山',
}

/** The address of a QR code picture. */
export const qrAddress = (text: string) => `/attachment/demo/qr-${encodeURIComponent(text)}.svg`

/**
 * The modules lie row by row in one flat array, so remainder and quotient give column and row:
 * with a size of 21, index 22 is column 1, row 1, drawn at 3 3. The shift by 2 leaves an empty
 * border of two modules, which is why the ground measures size + 4.
 */
function qrPicture(text: string): string {
  const { size, data } = create(text).modules
  const dark = [...data].flatMap((on, at) => (on ? `M${(at % size) + 2} ${Math.floor(at / size) + 2}h1v1h-1z` : []))
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${size + 4} ${size + 4}" shape-rendering="crispEdges">
  <path fill="#fff" d="M0 0h${size + 4}v${size + 4}H0z"/><path d="${dark.join('')}"/>
</svg>`
}

/** Draws the demo shop's pictures, so that none has to be kept: `face-3`, `goods-7`, `store-1001` ... */
export function picture(name: string): string | undefined {
  // Has to come before the general pattern, which would also match a QR code of digits, such as
  // `demo/qr-12.svg`.
  const [, code] = /^demo\/qr-(.+)\.svg$/.exec(name) ?? []
  if (code) return qrPicture(code)
  const [, kind, number] = /^demo\/([a-z]+)-(\d+)\.svg$/.exec(name) ?? []
  if (!kind || !number) return undefined
  const hue = (Number(number) * 47) % 360
  // A number without a word of its kind falls back to the shops, whatever the kind: `store-1001`
  // has no words at all and shows 滨江.
  const word = words[kind]?.[Number(number) - 1] ?? shops[number] ?? (kind === 'shop' ? '店铺' : '公告')
  const width = kind === 'banner' ? 320 : 120
  const round = kind === 'face' ? 60 : 0
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} 120">
  <defs><linearGradient id="g" x2="1" y2="1"><stop stop-color="hsl(${hue} 62% 82%)"/><stop offset="1" stop-color="hsl(${hue + 30} 58% 66%)"/></linearGradient></defs>
  <rect width="${width}" height="120" rx="${round}" fill="url(#g)"/>
  <text x="${width / 2}" y="64" fill="#fff" font-family="sans-serif" font-size="${kind === 'banner' ? 30 : word.length > 1 ? 38 : 52}" font-weight="600" text-anchor="middle" dominant-baseline="middle">${word}</text>
</svg>`
}

const mouths = [
  'M38 74q22 20 44 0',
  'M40 80h40',
  'M42 84q18-18 36 0',
  'M46 72a14 14 0 0 0 28 0z',
  'M52 80a8 8 0 1 0 16 0a8 8 0 1 0-16 0',
]
/**
 * Four pairs of eyes and five mouths share no factor, so twenty numbers pass before a look
 * returns: 6 gives the third eyes and the second mouth.
 */
const eyes = ['M44 50v1M76 50v1', 'M38 50h12M70 50h12', 'M38 52q6-10 12 0M70 52q6-10 12 0', 'M40 46l8 8M80 46l-8 8']

/** The chat's faces at the addresses that the platform keeps them under; their number picks the look. */
export function facePicture(path: string): string | undefined {
  const [, number] = /\/emotion(?:_qq)?\/(?:Expression_)?(\d+)(?:@2x)?\.png$/.exec(path) ?? []
  if (!number) return undefined
  const at = Number(number)
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 120 120">
  <circle cx="60" cy="60" r="54" fill="hsl(${44 - (at % 7) * 4} 96% 62%)"/>
  <path d="${eyes[at % eyes.length]}${mouths[at % mouths.length]}" fill="none" stroke="#5b3a00" stroke-linecap="round" stroke-width="8"/>
</svg>`
}

/** How a goods' page shows what there is to choose: names, names with a small picture, or pictures. */
export function specStyle(path: string): string | undefined {
  const [, style] = /\/goods-option([123])\.png$/.exec(path) ?? []
  if (!style) return undefined
  const choices = [0, 1, 2, 3].map(at => {
    // Two columns and two rows: the last choice stands at 62 46, or at 62 78 in style 3, whose
    // frames are taller.
    const [x, y] = [8 + (at % 2) * 54, 12 + Math.floor(at / 2) * (style === '3' ? 66 : 34)]
    const frame = `<rect x="${x}" y="${y}" width="50" height="${style === '3' ? 60 : 26}" rx="6" fill="#fff" stroke="${at ? '#d5dae2' : '#1f6feb'}"/>`
    const image = {
      1: '',
      2: `<rect x="${x + 5}" y="${y + 5}" width="16" height="16" rx="3" fill="#bcd3f8"/>`,
      3: `<rect x="${x + 5}" y="${y + 5}" width="40" height="38" rx="3" fill="#bcd3f8"/>`,
    }[style]!
    const name = style === '3' ? [x + 13, y + 49] : [x + (style === '2' ? 25 : 13), y + 11]
    return `${frame}${image}<rect x="${name[0]}" y="${name[1]}" width="${style === '2' ? 20 : 24}" height="5" rx="2" fill="#8c96a5"/>`
  })
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 120 150"><path fill="#f3f5f9" d="M0 0h120v150H0z"/>${choices.join('')}</svg>`
}

/** What stands on the buttons of a live room, on a ground of 24 by 24. */
const buttons: Record<string, string> = {
  beauty: 'M12 4l1.8 5.2L19 11l-5.2 1.8L12 18l-1.8-5.2L5 11l5.2-1.8zM18.5 4v3M17 5.5h3',
  whiteness:
    'M8 12a4 4 0 1 0 8 0a4 4 0 1 0-8 0M12 4v1.5M12 18.5V20M4 12h1.5M18.5 12H20M6.3 6.3l1 1M16.7 16.7l1 1M6.3 17.7l1-1M16.7 7.3l1-1',
  mode: 'M5 7h14v10H5zM8 10v4M8 12h2.5M10.5 10v4M13.5 10v4h1a2 2 0 0 0 0-4z',
  speed: 'M5.5 16a7.5 7.5 0 1 1 13 0M12 13l3.5-4',
  more: 'M6.5 12h.01M12 12h.01M17.5 12h.01',
  enableMic:
    'M12 4.5a2.5 2.5 0 0 0-2.5 2.5v4a2.5 2.5 0 0 0 5 0V7A2.5 2.5 0 0 0 12 4.5M6.5 11a5.5 5.5 0 0 0 11 0M12 16.5V20',
  torch: 'M13 4l-6 9h4.5L11 20l6-9h-4.5z',
  device: 'M5 11a7 7 0 0 1 12.5-3.5M17.5 4v3.5H14M19 13a7 7 0 0 1-12.5 3.5M6.5 20v-3.5H10',
  remoteMirror: 'M12 4v16M9 7.5L4.5 17H9zM15 7.5l4.5 9.5H15z',
}

/** The buttons of a live room at the addresses that the platform keeps them under. */
export function buttonPicture(path: string): string | undefined {
  // `\w+` takes no hyphen, so `btn-beauty-active.png` gives the key `beauty` and the active mark
  // apart.
  const [, key, active] = /\/orvanta_images\/(?:btn-)?(\w+)(-active)?\.png$/.exec(path) ?? []
  const drawing = key === 'back' ? 'M14.5 6l-6 6 6 6' : buttons[key ?? '']
  if (!drawing) return undefined
  // At a scale of .8 the drawing is 19.2 wide; the shift by 2.4 centres it on the ground of 24.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24">
  <circle cx="12" cy="12" r="12" fill="${active ? '#1f6ded' : '#14181f'}" fill-opacity="${active ? 1 : 0.5}"/>
  <path transform="translate(2.4 2.4) scale(.8)" d="${drawing}" fill="none" stroke="#fff" stroke-linecap="round" stroke-linejoin="round" stroke-width="${key === 'more' ? 2.6 : 1.6}"/>
</svg>`
}
