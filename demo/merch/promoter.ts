import type { PromoterApplication, PromoterWithdrawal, PromoterWithdrawalDetail } from '../../src/api/merch-promoter'
import { nameIn } from '../member/choices'
import { changePurse } from '../member/ledger'
import type { Member, Promoter } from '../member/member'
import { applicantOf, rewardsOf } from '../member/promoters'
import { kept } from '../order/refund-money'
import { cents, daysAgo, moment, money, sum } from '../random'
import { find, number, refuse, rows, text } from '../routes'
import type { Area, Call, Params } from '../routes'
import type { Shop } from '../shop'
import { headOffice } from './office'

/** A promoter's reward on its way to the promoter. */
export interface RewardWithdrawal {
  id: number
  apply_no: string
  member_id: number
  /** "0" waits for its review, "1" for its payout, "2" is paid, "-1" refused */
  status: string
  /** "0" balance, "1" WeChat, "2" Alipay, "3" bank card */
  type: string
  amount: string
  account: { alipay?: string; realname?: string; bank_name?: string; bank_card?: string }
  apply_time: string
  check_time: string
  pay_time: string
  refuse_time: string
}

declare module '../shop' {
  interface Shop {
    /** the newest first */
    rewardWithdrawals: RewardWithdrawal[]
  }
}

const types: Record<string, string> = { 0: '余额', 1: '微信', 2: '支付宝', 3: '银行卡' }

/** A promoter asks for a reward. No page of the app plays the one who does. */
export function withdrawReward(
  shop: Shop,
  member_id: number,
  fields: Pick<RewardWithdrawal, 'type' | 'amount'> & Partial<RewardWithdrawal>,
): RewardWithdrawal {
  const { apply_time = moment(), id = shop.nextId() } = fields
  const apply_no = `TX${apply_time.replace(/\D/g, '').slice(0, 8)}${id}`
  const times = { apply_time, check_time: '', pay_time: '', refuse_time: '' }
  const one = { id, apply_no, member_id, status: '0', account: {}, ...times, ...fields }
  shop.rewardWithdrawals.unshift(one)
  return one
}

/** The shop keeps a part for the transfer, except of what stays in the shop as balance. */
const feeOf = ({ type, amount }: RewardWithdrawal) => (type === '0' ? 0 : Math.round(cents(amount) / 100))

function rowOf(shop: Shop, one: RewardWithdrawal): PromoterWithdrawal {
  const { id, apply_no, member_id, type, amount, apply_time, check_time, pay_time, refuse_time } = one
  const { avatar, nickname } = find(shop.members, member_id)
  return {
    ...{ id, apply_no, avatar, nickname, apply_time, check_time, pay_time, refuse_time },
    type_text: types[type],
    apply_commission: amount,
    final_commission: money((cents(amount) - feeOf(one)) / 100),
    charge_deduction: money(feeOf(one) / 100),
  }
}

function detailOf(shop: Shop, one: RewardWithdrawal): PromoterWithdrawalDetail {
  const { avatar, nickname, mobile, promoter, id } = find(shop.members, one.member_id)
  const own = shop.rewardWithdrawals.filter(other => other.member_id === id)
  const paid = own.filter(other => other.status === '2')
  const open = own.filter(other => ['0', '1'].includes(other.status))
  const { total, waiting } = rewardsOf(shop, id)
  return {
    ...rowOf(shop, one),
    ...one.account,
    status: one.status,
    type: one.type,
    promoter_avatar: avatar,
    promoter_name: nickname,
    promoter_mobile: mobile,
    promoter_become_time: promoter?.become_time,
    promoter_cumulative_reward: total,
    promoter_wait_record: waiting,
    laterly_Time: paid[0]?.pay_time,
    laterly_money: paid[0]?.amount ?? '0.00',
    already_apply_price: sum(paid.map(({ amount }) => amount)),
    already_apply_count: paid.length,
    wait_apply_price: sum(open.map(({ amount }) => amount)),
    wait_apply_count: open.length,
  }
}

const withdrawalOf = ({ shop, query }: Call, status: string) => {
  const one = find(shop.rewardWithdrawals, query.id, '提现申请不存在')
  return one.status === status ? one : refuse('该提现申请的状态已变更，请刷新后查看')
}

const named = ({ nickname, realname, mobile }: Member, query: Params) =>
  [nickname, realname, mobile].some(one => one.includes(text(query.keywords).trim()))

function within(time: string, query: Params, field: string) {
  const [from, until] = [text(query[`${field}[0]`]), text(query[`${field}[1]`])]
  return time >= from && (!until || time <= until)
}

const promotersOf = ({ members }: Shop, ...states: number[]) =>
  members.filter(
    (one): one is Member & { promoter: Promoter } => !!one.promoter && states.includes(one.promoter.status),
  )

function applicationRow(shop: Shop, member: Member & { promoter: Promoter }): PromoterApplication {
  const { id, avatar, nickname, realname, mobile, level_id, agent, create_time, promoter } = member
  const bought = shop.orders.filter(one => one.member_id === id && one.pay_time && one.status !== '-1')
  return {
    ...{ member_id: id, avatar, nickname, realname, mobile },
    member_level_name: nameIn(shop.memberLevels, level_id),
    agent_level_name: agent?.status === 1 ? nameIn(shop.agentLevels, agent.level_id) : '',
    buy_count: bought.length,
    buy_money: sum(bought.map(kept)),
    member_create_time: create_time,
    apply_time: promoter.apply_time,
    is_root: '0',
    status: promoter.status,
    refuse_cause: promoter.cause ?? '',
    // an empty record arrives as a list
    apply_data: promoter.apply_data ?? [],
  }
}

const past: [
  promoter: number,
  days: number,
  fields: Pick<RewardWithdrawal, 'type' | 'amount'> & Partial<RewardWithdrawal>,
][] = [
  [1, 30, { type: '1', amount: '120.00', status: '2' }],
  [0, 21, { type: '0', amount: '80.00', status: '2' }],
  [2, 12, { type: '3', amount: '66.00', status: '-1', account: { bank_name: '江南银行', bank_card: '6222000' } }],
  [1, 6, { type: '2', amount: '58.50', status: '1', account: { alipay: 'tuiguang@demo.test', realname: '周若曦' } }],
  [
    2,
    4,
    { type: '3', amount: '100.00', status: '1', account: { bank_name: '江南银行', bank_card: '6222021202018887654' } },
  ],
  [1, 2, { type: '0', amount: '30.00' }],
  [0, 1, { type: '1', amount: '45.00' }],
]

/** Those who bring merchants, and how they are paid for it. */
export const promoterPayouts: Area = {
  seed(shop) {
    shop.rewardWithdrawals = []
    if (!shop.merchants.length) return
    const since = { apply_time: `${daysAgo(70)} 09:30:00`, become_time: `${daysAgo(69)} 11:05:00` }
    shop.members.slice(30, 36).forEach((member, at) => {
      const state =
        at < 3 ? { status: 1, ...since } : { status: 0, apply_time: `${daysAgo(at - 2)} 14:20:00`, become_time: '' }
      const apply_data = { 推广渠道: at % 2 ? '社区微信群' : '商会和同乡会', 预计每月推荐: `${at + 1} 家商户` }
      const answers = at === 5 ? {} : { apply_data }
      member.promoter ??= { disable: at === 2 ? 1 : 0, invite_code: `TG88000${at}`, ...state, ...answers }
    })
    const promoters = promotersOf(shop, 1)
    past.forEach(([at, days, fields], index) => {
      const passed = ['1', '2'].includes(fields.status ?? '')
      withdrawReward(shop, promoters[at]!.id, {
        id: 9501 + index,
        apply_time: `${daysAgo(days)} 10:16:00`,
        ...(passed && { check_time: `${daysAgo(days)} 15:40:00` }),
        ...(fields.status === '2' && { pay_time: `${daysAgo(days - 1)} 09:12:00` }),
        ...(fields.status === '-1' && { refuse_time: `${daysAgo(days - 1)} 09:45:00` }),
        ...fields,
      })
    })
  },

  routes: headOffice({
    'GET /shop/apps/merch/manage/promoter/count': ({ shop }) => {
      const at = (status: string) => shop.rewardWithdrawals.filter(one => one.status === status).length
      return { check_count: promotersOf(shop, 0).length, check_apply_count: at('0'), check_remit_count: at('1') }
    },

    'GET /shop/apps/merch/manage/promoter/list': ({ shop, query }) => {
      const found = promotersOf(shop, 1).filter(
        one => named(one, query) && within(one.promoter.become_time, query, 'become_time'),
      )
      const page = rows(found, query)
      return {
        ...page,
        list: page.list.map(({ id, avatar, nickname, promoter }) => {
          const { total, withdrawn } = rewardsOf(shop, id)
          const disable = text(promoter.disable)
          return { member_id: id, avatar, nickname, all_prize_money: total, withdraw_money: withdrawn, disable }
        }),
      }
    },

    'GET /shop/apps/merch/manage/promoter/check-list': ({ shop, query }) => {
      const { status, level_id } = query
      const found = promotersOf(shop, 0, -1)
        .filter(
          one =>
            named(one, query) &&
            within(one.promoter.apply_time, query, 'apply_time') &&
            (!text(status) || text(one.promoter.status) === text(status)) &&
            (!text(level_id) || (one.agent?.status === 1 && text(one.agent.level_id) === text(level_id))),
        )
        .sort((one, other) => other.promoter.apply_time.localeCompare(one.promoter.apply_time))
      const page = rows(found, query)
      return { ...page, list: page.list.map(one => applicationRow(shop, one)) }
    },

    /** Whom the shop has refused may be taken on after all. */
    'POST /shop/apps/merch/manage/promoter/change-status': call => {
      const status = number(call.query.status)
      const promoter = applicantOf(call)
      if (status === 1) return void Object.assign(promoter, { status, become_time: moment() })
      if (status !== -1) refuse('审核状态不正确')
      Object.assign(promoter, { status, cause: text(call.query.refuse_cause).trim() || refuse('请填写拒绝原因') })
    },

    'GET /shop/apps/merch/manage/promoter/withdraw-list': ({ shop, query }) => {
      const found = shop.rewardWithdrawals.filter(
        one =>
          one.status === (text(query.status) || '0') &&
          (!text(query.type) || one.type === text(query.type)) &&
          named(find(shop.members, one.member_id), query) &&
          within(one.apply_time, query, 'apply_time'),
      )
      const page = rows(found, query)
      return { ...page, list: page.list.map(one => rowOf(shop, one)) }
    },

    'GET /shop/apps/merch/manage/promoter/withdraw-detail': ({ shop, query }) => ({
      data: detailOf(shop, find(shop.rewardWithdrawals, query.id, '提现申请不存在')),
    }),

    'POST /shop/apps/merch/manage/promoter/withdraw-check': call => {
      Object.assign(withdrawalOf(call, '0'), { status: '1', check_time: moment() })
    },
    'POST /shop/apps/merch/manage/promoter/withdraw-refuse': call => {
      Object.assign(withdrawalOf(call, '0'), { status: '-1', refuse_time: moment() })
    },
    'POST /shop/apps/merch/manage/promoter/withdraw-cancel-check': call => {
      Object.assign(withdrawalOf(call, '1'), { status: '0', check_time: '' })
    },

    'POST /shop/apps/merch/manage/promoter/withdraw-remit': call => {
      const { shop, query, account } = call
      const one = withdrawalOf(call, '1')
      const byHand = !!number(query.manual)
      if (!byHand && one.type === '3') refuse('银行卡提现请手动处理')
      if (!byHand && one.type === '0') {
        const remark = `推广员提现 ${one.apply_no}`
        const owner = find(shop.members, one.member_id, '会员不存在')
        changePurse(shop, owner, 'balance', one.amount, { kind: 'manual', by: account.username, remark })
      }
      Object.assign(one, { status: '2', pay_time: moment() })
    },
  }),
}
