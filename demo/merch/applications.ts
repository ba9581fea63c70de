/*
 * Takes a would-be merchant's record from application to admission or refusal. applyToSell puts it
 * into shop.merchApplications with check_status 0, and the steps table moves it on: 0 to 1 when
 * the review starts, then 2 when it passes or -1 when it is refused. Passing moves the very same
 * object over to shop.merchants, so the routes look records up through candidates, which joins
 * both lists. The seed works on members and merchants that must already be there.
 */
import {
  manageMerchEdit,
  merchApplyDetail,
  merchApplyList,
  merchApplyProcess,
  merchApplyRemark,
  merchApplyRemarkAdd,
  merchGetSpecialAccountPop,
} from '../../src/api/merch'
import type { MerchFormField } from '../../src/api/merch'
import { promoterStatus } from '../../src/api/merch-promoter'
import type { Member } from '../member/member'
import { daysAgo, moment } from '../random'
import { answers, find, refuse, rows, text } from '../routes'
import type { Area, Call } from '../routes'
import { rightsOf } from '../rights'
import type { Shop } from '../shop'
import { saveMerchant, sentRecord } from './edit'
import { newMerchant } from './merchants'
import type { Merchant } from './merchants'
import { headOffice } from './office'
import { openAccount } from './sign-in'

/** What is bought with an admission; a refusal gives the money back. */
export const plans = [
  { id: 1, name: '旺铺年度套餐', days: 365 },
  { id: 2, name: '半年体验套餐', days: 182 },
]

/** A member asks to sell in the shop. No page of the app plays the one who applies. */
export function applyToSell(
  shop: Shop,
  member: Member | undefined,
  fields: Pick<Merchant, 'name'> & Partial<Merchant>,
) {
  // The caller's fields come last and win over the id, the contact and the plan name derived here.
  // A plan_id of 2, for example, gives the name of the 182-day plan unless the caller passes its
  // own plan_name.
  const merchant = newMerchant({
    id: shop.nextId(),
    shop_id: shop.nextId(),
    member_id: member?.id ?? 0,
    contact_name: member?.realname || member?.nickname,
    contact_tel: member?.mobile,
    plan_name: plans.find(({ id }) => id === fields.plan_id)?.name,
    ...fields,
  })
  shop.merchApplications.unshift(merchant)
  return merchant
}

const memberOf = ({ members }: Shop, id: number) => {
  // An id that no member has gives undefined: row turns that into null, and in the detail answer
  // it spreads to nothing.
  const member = members.find(one => one.id === id)
  return member && { nickname: member.nickname, mobile: member.mobile }
}
export const promoterOf = ({ members }: Shop, { promoter_id }: Merchant) => {
  const promoter = members.find(({ id }) => id === promoter_id)
  return { promoter_name: promoter?.nickname ?? '', promoter_phone: promoter?.mobile ?? '' }
}

/** An application and the merchant that it has become are one record under one id. */
export const candidates = ({ merchApplications, merchants }: Shop) =>
  [...merchApplications, ...merchants].sort((one, other) => other.create_time.localeCompare(one.create_time))
export const candidateOf = ({ shop }: Call, id: unknown) => find(candidates(shop), id, '申请记录不存在或已被删除')

/**
 * An empty word is contained in every string, so a search without keywords keeps all records.
 */
export const nameFits = ({ name, contact_name, contact_tel }: Merchant, word: string) =>
  [name, contact_name, contact_tel].some(one => one.includes(word))

function row(shop: Shop, merchant: Merchant) {
  const { id, name, plan_name, category, create_time, member_id } = merchant
  const { promoter_name } = promoterOf(shop, merchant)
  return { id, name, plan_name, category, create_time, promoter_name, member: memberOf(shop, member_id) ?? null }
}

/**
 * refuse throws, so a step that calls this first stops before it has changed anything.
 */
const gone = () => refuse('该申请的状态已变更，请刷新后查看')

/** Each step of a review, from the states in which it can be made. */
const steps: Record<string, (call: Call, merchant: Merchant) => void> = {
  // Opens the review. Only a record still at 0 can be taken up, so a second call on the same one
  // is refused.
  check(_, merchant) {
    if (merchant.check_status !== 0) gone()
    merchant.check_status = 1
  },

  pass({ platform, shop }, merchant) {
    if (merchant.check_status !== 1) gone()
    // Comes before openAccount and before the state changes, so an application without a sign-in
    // stays in review. The account and password can be given through the manageMerchEdit route,
    // which accepts a record at check_status 1.
    if (!merchant.account || !merchant.passwordHash) refuse('请先设置商户的账号和密码')
    openAccount(platform, shop, merchant)
    const plan = plans.find(({ id }) => id === merchant.plan_id)
    // A negative number of days reaches forward: plan 1 runs to the last second of the day 365
    // days from now. Without a plan the expire_time already on the record stays.
    if (plan) merchant.expire_time = `${daysAgo(-plan.days)} 23:59:59`
    Object.assign(merchant, { check_status: 2, check_time: moment() })
    // The record leaves one list and joins the other in the same step. Were it in both, candidates
    // would show it twice.
    shop.merchApplications = shop.merchApplications.filter(one => one !== merchant)
    shop.merchants.push(merchant)
  },

  refuse({ query }, merchant) {
    // Both a new application and one under review can be refused. The reason is read before
    // Object.assign runs, so an empty one throws and leaves check_status as it was.
    if (![0, 1].includes(merchant.check_status)) gone()
    Object.assign(merchant, { check_status: -1, refuse_reason: text(query.reason) || refuse('请填写拒绝原因') })
  },

  delete({ shop }, merchant) {
    // Only a refused application can be deleted. Admitted merchants go through manageDelete, which
    // also closes their account.
    if (merchant.check_status !== -1) gone()
    shop.merchApplications = shop.merchApplications.filter(one => one !== merchant)
  },
}

const form = (about: string): MerchFormField[] => [
  { key: 'about', title: '经营优势', type: 'text', value: about },
  { key: 'photos', title: '门店照片', type: 'image', value: ['demo/goods-12.svg', 'demo/goods-15.svg'] },
]

/** How many days ago, and who. */
const seeds: [days: number, fields: Pick<Merchant, 'name'> & Partial<Merchant>][] = [
  [
    0.2,
    {
      name: '花间集鲜花店',
      desc: '昆明直发的鲜切花，当天采当天发',
      category: '鲜花绿植',
      plan_id: 1,
      address_area: '拱墅区',
      address: '湖墅南路 188 号花市 12 号',
      business_license: ['demo/goods-18.svg'],
      fields: form('自有花棚 12 亩'),
    },
  ],
  [0.6, { name: '周记卤味', category: '熟食卤味', address_area: '上城区', address: '中山中路 96 号' }],
  [1, { name: '小北手作皮具', category: '手工皮具', plan_id: 2, fields: form('接受来图定制') }],
  [2, { name: '拾野花茶', category: '茶叶冲饮' }],
  [3, { name: '山里人家土特产', category: '干货酱菜', plan_id: 1 }],
  [4, { name: '阿勇海鲜', category: '水产海鲜', settle_type: 3 }],
  [
    5,
    {
      name: '云上茶行',
      category: '茶叶冲饮',
      check_status: 1,
      plan_id: 1,
      account: 'yunshang',
      business_license: ['demo/goods-9.svg'],
    },
  ],
  [6, { name: 'A&B 100%棉织坊', category: '家纺布艺', check_status: 1, settle_type: 4 }],
  [15, { name: '大头玩具批发', category: '玩具', check_status: -1, plan_id: 2, refuse_reason: '营业执照已过期' }],
  [20, { name: '手机贴膜王', category: '数码配件', check_status: -1, refuse_reason: '与商城主营类目不符' }],
]

export const applications: Area = {
  seed(shop) {
    // The other shops have empty merchant lists, so the fixed positions used further down would
    // find nothing there.
    if (shop.id !== 101) return
    const applicants = shop.members.slice(20)
    const promoter = shop.members.find(one => one.promoter?.status === promoterStatus.accepted)
    for (const [at, [days, fields]] of seeds.toReversed().entries()) {
      // The seeds run from the oldest to the newest, so ids rise with the creation time: the
      // application of 20 days ago gets 9200, that of 0.2 days ago 9209. Positions 0, 3, 6 and 9
      // are credited to the promoter, the rest to nobody.
      const promoter_id = at % 3 ? 0 : promoter?.id
      // numbers of their own: those of all other records stay as they are without them
      const ids = { id: 9200 + at, shop_id: 90100 + at }
      applyToSell(shop, applicants[at], {
        create_time: moment(Date.now() - days * 86400000),
        promoter_id,
        ...ids,
        ...fields,
      })
    }
    // Links the merchants to members 14, 15 and so on, but leaves the third without one, so that
    // pages also meet a merchant with no member. Only the first has a promoter.
    shop.merchants.forEach((merchant, at) => {
      merchant.member_id = at === 2 ? 0 : shop.members[14 + at]!.id
      merchant.promoter_id = at ? 0 : (promoter?.id ?? 0)
    })
    // Has to follow the loop above, which sets the member_id that is copied here.
    shop.merchants[1]!.credit_member_id = shop.merchants[1]!.member_id
    shop.merchants[0]!.remarks = ['旺季前提醒补货']
  },

  routes: headOffice([
    answers(merchApplyList, ({ shop, query }) => {
      // Without a status the list shows those at 0, which still wait. Both sides are compared as
      // text, since a query may carry '1' where the record holds 1.
      const { check_status, keywords, member } = query
      // The bounds are keys with the brackets in their names, not an array. Times have a fixed
      // width with the year first, so comparing strings compares moments; an empty lower bound
      // lets every time through, while an empty upper one has to be skipped.
      const [from, until] = [text(query['create_time[0]']), text(query['create_time[1]'])]
      const found = candidates(shop).filter(one => {
        const applicant = memberOf(shop, one.member_id)
        return (
          text(one.check_status) === text(check_status || 0) &&
          nameFits(one, text(keywords)) &&
          (!member || [applicant?.nickname, applicant?.mobile].some(name => name?.includes(text(member)))) &&
          one.create_time >= from &&
          (!until || one.create_time <= until)
        )
      })
      return rows(
        found.map(one => row(shop, one)),
        query,
      )
    }),

    answers(merchApplyDetail, call => {
      const merchant = candidateOf(call, call.query.id)
      return {
        data: {
          ...sentRecord(merchant),
          ...promoterOf(call.shop, merchant),
          ...memberOf(call.shop, merchant.member_id),
          fields: merchant.fields,
        },
        shop_id: call.shop.id,
        settle_settings: { settle_type: merchant.settle_type },
      }
    }),

    answers(merchApplyRemark, call => ({
      list: candidateOf(call, call.query.merch_id).remarks.map(remark => ({ remark })),
    })),
    answers(merchApplyRemarkAdd, call => {
      candidateOf(call, call.query.merch_id).remarks.unshift(text(call.query.remark))
    }),

    answers(merchApplyProcess, call => {
      // An unknown action is refused before the record is looked up.
      const step = steps[text(call.query.action)] ?? refuse('参数不正确')
      step(call, candidateOf(call, call.query.id))
    }),

    // a question that changes the record: reading alone is free
    answers(merchGetSpecialAccountPop, call => {
      if (!rightsOf(call).can('merch.index.manage')) refuse('您没有该操作的权限')
      candidateOf(call, call.query.id).special_merchant_pro = '30.00'
    }),

    answers(manageMerchEdit, call => {
      const merchant = candidateOf(call, call.query.id)
      // Only a record under review (1) or an admitted merchant (2) can be edited. One at 0 has to
      // be taken up by the check step first.
      if (merchant.check_status === 0 || merchant.check_status === -1) gone()
      saveMerchant(call, merchant)
    }),
  ]),
}
