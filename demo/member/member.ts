import { daysAgo } from '../random'
import { refuse, text } from '../routes'
import type { Area } from '../routes'

export interface Address {
  province: string
  city: string
  area: string
  detail: string
  lng: number
  lat: number
}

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
  address: Address
}

declare module '../shop' {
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

const homes: [area: string, detail: string, lng: number, lat: number][] = [
  ['上城区', '平海路 58 号 3 幢 201 室', 120.1689, 30.2561],
  ['拱墅区', '登云路 51 号锦昌大厦 1206 室', 120.1327, 30.3154],
  ['西湖区', '文三路 478 号华星时代广场 B 座 902 室', 120.1249, 30.2763],
  ['滨江区', '江汉路 1515 号 6 幢 1 单元 1802 室', 120.2018, 30.2011],
  ['萧山区', '金城路 333 号 11 幢 704 室', 120.2712, 30.1846],
  ['余杭区', '文一西路 998 号 5 幢 301 室', 120.0175, 30.2865],
  ['钱塘区', '2 号大街 501 号 9 幢 1103 室', 120.3517, 30.3012],
]

const homeOf = (index: number): Address => {
  const [area, detail, lng, lat] = homes[index % homes.length]!
  return { province: '浙江省', city: '杭州市', area, detail, lng, lat }
}

const plate = /[\u4e00-\u9fa5][A-Z][A-Z0-9]{5,6}/

export const member: Area = {
  seed(shop, size) {
    const { random } = shop
    // a family shares the first car
    const plates = ['浙A8K216', '浙A8K216', '浙A3M907', '沪C51T88']
    shop.members = Array.from({ length: size === 'large' ? 800 : 40 }, (_, index) => ({
      id: shop.nextId(),
      avatar: `demo/face-${random.int(1, 12)}.svg`,
      nickname: random.pick(nicknames) + (index > 11 ? index : ''),
      realname: random.pick([...surnames]) + random.pick(given),
      mobile: `13${random.digits(9)}`,
      create_time: `${daysAgo(random.int(0, 400))} 10:${random.int(10, 59)}:00`,
      come_from: random.pick(['wechat', 'wxapp', 'wap', 'app', 'checkstand', 'manual']),
      license_number: plates[index] ?? '',
      address: homeOf(index),
    }))
  },

  routes: {
    /** Stands in for a reader of pictures: it knows a photo by its name, and takes any other for a known car. */
    'POST /shop/manage/member/index/ocr-plate-number': ({ platform, shop, query }) => {
      const photo = platform.files.get(text(query.url).split('/attachment/')[1] ?? '') ?? refuse('图片不存在')
      if (photo.name.includes('blurred')) refuse('未识别到车牌，请重新拍摄')
      return { license: plate.exec(photo.name)?.[0] ?? shop.members[2]!.license_number }
    },
  },
}
