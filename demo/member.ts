import { daysAgo } from './random'
import type { Area } from './routes'

export interface Member {
  id: number
  avatar: string
  nickname: string
  realname: string
  mobile: string
  create_time: string
  come_from: string
}

declare module './shop' {
  interface Shop {
    members: Member[]
  }
}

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

export const member: Area = {
  seed(shop, size) {
    const { random } = shop
    shop.members = Array.from({ length: size === 'large' ? 800 : 40 }, (_, index) => ({
      id: shop.nextId(),
      avatar: `demo/face-${random.int(1, 12)}.svg`,
      nickname: random.pick(nicknames) + (index > 11 ? index : ''),
      realname: random.pick([...surnames]) + random.pick(given),
      mobile: `13${random.digits(9)}`,
      create_time: `${daysAgo(random.int(0, 400))} 10:${random.int(10, 59)}:00`,
      come_from: random.pick(['wechat', 'wxapp', 'wap', 'app', 'checkstand', 'manual']),
    }))
  },
}
