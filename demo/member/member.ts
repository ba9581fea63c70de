import { CommissionAgentStatus } from '../../src/api/commission'
import { ocrPlateNumber } from '../../src/api/member'
import { createRandom, daysAgo, money } from '../random'
import type { Random } from '../random'
import { answers, refuse, text } from '../routes'
import type { Area } from '../routes'
import type { Shop } from '../shop'

export interface Address {
  province: string
  city: string
  area: string
  detail: string
  lng: number
  lat: number
}

/** A member of the shop. An area with fields of its own adds them to this interface, as to `Shop`. */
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
  frame_number: string
  address: Address
  mobile_verified: number
  /** 1 a man, 2 a woman, 0 unknown */
  sex: number
  birthday: string
  remark: string
  balance: string
  credit: number
  balance_freeze: number
  is_black: number
  /** 0 is the level that every member begins with */
  level_id: number
  tag_ids: number[]
  /** the member who brought this one, and earns with what it buys */
  agent_id?: number
  card?: HeldCard
  /** of a member who sells for the shop, or wants to */
  agent?: Agent
  /** of a member who brings merchants, or wants to */
  promoter?: Promoter
}

export interface HeldCard {
  card_id: number
  option_id: number
  /** empty when it never ends */
  end_time: string
  /** given for a few days to try it */
  is_try?: number
}

export interface Agent {
  /** 1 approved, 0 applied, -1 refused */
  status: number
  level_id: number
  /** applied by way of a poster */
  poster?: boolean
  apply_time: string
  become_time: string
  not_auto_update: number
}

export interface Promoter {
  /** 1 approved, 0 applied, -1 refused */
  status: number
  disable: number
  apply_time: string
  become_time: string
  invite_code: string
}

declare module '../shop' {
  interface Shop {
    members: Member[]
    /** can do nothing any more, but what they have done is in the books */
    deletedMembers: Member[]
  }
}

/** Any member that the shop has ever had. */
export const memberEver = ({ members, deletedMembers }: Shop, id: number) =>
  members.find(one => one.id === id) ?? deletedMembers.find(one => one.id === id)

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

/** What a member has and is, mostly little. Some of the first stand for each of the rarer states. */
function standing(index: number, random: Random) {
  const since = { apply_time: `${daysAgo(60)} 10:12:00`, become_time: `${daysAgo(58)} 15:30:00` }
  const agent: Agent = { status: 1, level_id: 1, not_auto_update: 0, ...since }
  const promoter = { status: 1, disable: 0, invite_code: `TG${random.digits(6)}`, ...since }
  const special: Record<number, Partial<Member>> = {
    4: { agent, level_id: 3 },
    5: { agent: { ...agent, status: 0, become_time: '', poster: true } },
    6: { is_black: 1 },
    7: { balance_freeze: 1 },
    8: { promoter: { ...promoter, brought: 2 } },
    9: { promoter: { ...promoter, status: 0, become_time: '' } },
    10: { card: { card_id: 1, option_id: 12, end_time: `${daysAgo(-200)} 23:59:59` } },
    11: { card: { card_id: 1, option_id: 11, end_time: `${daysAgo(-5)} 23:59:59`, is_try: 1 } },
    12: { agent: { ...agent, status: -1, become_time: '' } },
    13: { promoter: { ...promoter, status: -1, become_time: '' } },
  }
  return {
    frame_number: '',
    mobile_verified: random.chance(0.7) ? 1 : 0,
    sex: random.int(0, 2),
    birthday: random.chance(0.5) ? `19${random.int(70, 99)}-0${random.int(1, 9)}-1${random.int(0, 9)}` : '',
    remark: '',
    balance: money(random.chance(0.6) ? random.int(0, 200000) / 100 : 0),
    credit: random.chance(0.8) ? random.int(0, 5000) : 0,
    balance_freeze: 0,
    is_black: 0,
    level_id: random.weighted([[0, 5] as const, [1, 3], [2, 2], [3, 1]]),
    tag_ids: [1, 2, 3, 4].filter(() => random.chance(0.25)),
    ...special[index % 400],
  }
}

const plate = /[\u4e00-\u9fa5][A-Z][A-Z0-9]{5,6}/

export const member: Area = {
  seed(shop, size) {
    const { random } = shop
    const own = createRandom(shop.id + 11)
    // a family shares the first car
    const plates = ['浙A8K216', '浙A8K216', '浙A3M907', '沪C51T88']
    const count = size === 'large' ? (shop.id === 101 ? 5000 : 800) : 48
    shop.deletedMembers = []
    shop.members = Array.from({ length: count }, (_, index) => ({
      id: shop.nextId(),
      avatar: `demo/face-${random.int(1, 12)}.svg`,
      nickname: random.pick(nicknames) + (index > 11 ? index : ''),
      realname: random.pick([...surnames]) + random.pick(given),
      mobile: `13${random.digits(9)}`,
      create_time: `${daysAgo(random.int(0, 400))} 10:${random.int(10, 59)}:00`,
      come_from: random.pick(['wechat', 'wxapp', 'wap', 'uapp', 'checkstand', 'manual']),
      license_number: plates[index] ?? '',
      address: homeOf(index),
      ...standing(index, own),
    }))
    // one member brought the others who sell for the shop, and they every third of the rest
    const [first, ...others] = shop.members.filter(one => one.agent?.status === CommissionAgentStatus.approved)
    shop.members.forEach((one, index) => {
      if (one === first || (!one.agent && index % 3)) return
      one.agent_id = (one.agent ? first! : [first!, ...others][index % (others.length + 1)]!).id
    })
  },

  routes: [
    /** Stands in for a reader of pictures: it knows a photo by its name, and takes any other for a known car. */
    answers(ocrPlateNumber, ({ platform, shop, query }) => {
      const photo = platform.files.get(text(query.url).split('/attachment/')[1] ?? '') ?? refuse('图片不存在')
      if (photo.name.includes('blurred')) refuse('未识别到车牌，请重新拍摄')
      return { license: plate.exec(photo.name)?.[0] ?? shop.members[2]!.license_number }
    }),
  ],
}
