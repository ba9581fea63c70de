/*
 * Fills the shop with made-up members and reads a licence plate from the name of an uploaded
 * photo. The plates given to the first few members are also what the reader falls back on.
 */
import { daysAgo } from './random'
import { refuse, text } from './routes'
import type { Area } from './routes'

export interface Member {
  id: number
  avatar: string
  nickname: string
  realname: string
  mobile: string
  create_time: string
  come_from: string
  /** licence plate */
  license_number: string
}

declare module './shop' {
  interface Shop {
    members: Member[]
  }
}

/**
 * One string, spread into single characters when a surname is picked.
 */
const surnames = '王李张刘陈杨赵黄周吴徐孙胡朱高林何郭马罗'
const given = ['晓芸', '子涵', '建国', '雨桐', '志远', '若曦', '思源', '佳琪', '浩然', '静怡', '文博', '欣怡']
const nicknames = [
  '小满',
  '山野有雾',
  '橘子汽水',
  '半日闲',
  '阿福',
  '晚风',
  'Cici',
  '一颗柠檬',
  '老陈',
  '南枝',
  '豆包',
  '木木',
]

/**
 * Not anchored, so it finds a plate anywhere in a file name: in 浙A8K216.jpg it takes 浙, A and
 * 8K216, and stops at the dot.
 */
const plate = /[\u4e00-\u9fa5][A-Z][A-Z0-9]{5,6}/

export const member: Area = {
  seed(shop, size) {
    const { random } = shop
    // a family shares the first car
    const plates = ['浙A8K216', '浙A8K216', '浙A3M907', '沪C51T88']
    // The first twelve nicknames can repeat; from index 12 on the number behind them makes them
    // unique. Members after the fourth have an empty plate.
    shop.members = Array.from({ length: size === 'large' ? 800 : 40 }, (_, index) => ({
      id: shop.nextId(),
      avatar: `demo/face-${random.int(1, 12)}.svg`,
      nickname: random.pick(nicknames) + (index > 11 ? index : ''),
      realname: random.pick([...surnames]) + random.pick(given),
      mobile: `13${random.digits(9)}`,
      create_time: `${daysAgo(random.int(0, 400))} 10:${random.int(10, 59)}:00`,
      come_from: random.pick(['wechat', 'wxapp', 'wap', 'app', 'checkstand', 'manual']),
      license_number: plates[index] ?? '',
    }))
  },

  routes: {
    /** Stands in for a reader of pictures: it knows a photo by its name, and takes any other for a known car. */
    'POST /shop/manage/member/index/ocr-plate-number': ({ platform, shop, query }) => {
      // The part behind /attachment/ is the key under which the platform keeps the file.
      const photo = platform.files.get(text(query.url).split('/attachment/')[1] ?? '') ?? refuse('图片不存在')
      if (photo.name.includes('blurred')) refuse('未识别到车牌，请重新拍摄')
      // A name without a plate gives that of the third member, 浙A3M907 as seeded.
      return { license: plate.exec(photo.name)?.[0] ?? shop.members[2]!.license_number }
    },
  },
}
