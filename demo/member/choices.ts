import {
  memberCardList,
  memberCommissionLevelList,
  memberLevelSimpleList,
  memberTagSimpleList,
} from '../../src/api/member'
import { answers } from '../routes'
import type { Named } from '../../src/api/goods-form'
import type { Area } from '../routes'

/** A card that members buy or are given, for a price and a time. */
export interface MemberCard {
  id: number
  name: string
  option: { id: number; price: string; days: number; is_forever: number }[]
}

declare module '../shop' {
  interface Shop {
    memberLevels: Named[]
    memberTags: Named[]
    memberCards: MemberCard[]
    /** of members who sell for the shop */
    agentLevels: Named[]
  }
}

const named = (names: string[]): Named[] => names.map((name, index) => ({ id: index + 1, name }))
export const nameIn = (list: Named[], id: unknown) => list.find(one => String(one.id) === String(id))?.name ?? ''

/** What members are sorted by, and the lists that forms and filters offer of it. */
export const choices: Area = {
  seed(shop) {
    shop.memberLevels = named(['银卡会员', '金卡会员', '黑金会员'])
    shop.memberTags = named(['常客', '企业采购', '母婴', '爱烘焙'])
    shop.agentLevels = named(['初级分销商', '高级分销商'])
    shop.memberCards = [
      {
        id: 1,
        name: '生活家会员卡',
        option: [
          { id: 11, price: '30.00', days: 30, is_forever: 0 },
          { id: 12, price: '298.00', days: 365, is_forever: 0 },
        ],
      },
      { id: 2, name: '终身荣誉卡', option: [{ id: 21, price: '1999.50', days: 0, is_forever: 1 }] },
    ]
  },

  routes: [
    answers(memberLevelSimpleList, ({ shop }) => ({ list: shop.memberLevels })),
    answers(memberTagSimpleList, ({ shop }) => ({ list: shop.memberTags })),
    answers(memberCardList, ({ shop }) => ({ card_list: shop.memberCards })),
    answers(memberCommissionLevelList, ({ shop }) => ({
      list: shop.agentLevels,
      count: shop.agentLevels.length,
    })),
  ],
}
