const faces = '晓周梅新满野橘闲福风柠陈'
const wares = '奶水米葡苹肉吐糕茶咖盒洗罩桶推礼修球房影点课'
const shops: Record<string, string> = {
  101: '禾木',
  102: '拾光',
  103: '云栖',
  1001: '滨江',
  1002: '城西',
  1003: '大学',
}

/** Draws the demo shop's pictures, so that none has to be kept: `face-3`, `goods-7`, `store-1001` ... */
export function picture(name: string): string | undefined {
  const [, kind, number] = /^demo\/([a-z]+)-(\d+)\.svg$/.exec(name) ?? []
  if (!kind || !number) return undefined
  const hue = (Number(number) * 47) % 360
  const word =
    kind === 'face'
      ? faces[Number(number) - 1]
      : kind === 'goods'
        ? wares[Number(number) - 1]
        : (shops[number] ?? '公告')
  const round = kind === 'face' ? 60 : 0
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 120 120">
  <defs><linearGradient id="g" x2="1" y2="1"><stop stop-color="hsl(${hue} 62% 82%)"/><stop offset="1" stop-color="hsl(${hue + 30} 58% 66%)"/></linearGradient></defs>
  <rect width="120" height="120" rx="${round}" fill="url(#g)"/>
  <text x="60" y="64" fill="#fff" font-family="sans-serif" font-size="${word && word.length > 1 ? 38 : 52}" font-weight="600" text-anchor="middle" dominant-baseline="middle">${word ?? ''}</text>
</svg>`
}
