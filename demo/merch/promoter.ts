/*
 * Answers the main shop's requests about promoters, their applications and the payouts of their
 * rewards, and seeds records for all three. Seeding first makes promoters out of members and then
 * has the approved ones ask for rewards, as a request is tied to a promoter's member id. The
 * routes read the promoters off the shop's members and the requests off shop.rewardWithdrawals,
 * which the steps of a payout share too. A promoter's status alone decides in which list it shows
 * up. The whole set is wrapped by headOffice, so a call from a merchant or a store is refused
 * before an answer runs.
 */
import { CommissionAgentStatus } from '../../src/api/commission'
import {
  checkList,
  promoterCount,
  promoterList,
  withdrawApplyDetail,
  withdrawCancelCheck,
  withdrawCheck,
  withdrawRefuse,
  withdrawRemit,
  withdrawApplyList,
} from '../../src/api/merch-promoter'
import { promoterChangeStatus } from '../../src/api/member-detail'
import type { PromoterApplication, PromoterWithdrawal, PromoterWithdrawalDetail } from '../../src/api/merch-promoter'
import { nameIn } from '../member/choices'
import { memberEver } from '../member/member'
import type { Member, Promoter } from '../member/member'
import { askPayout, named, pastTimes, payoutRow, payoutSteps, payoutSums, within } from '../member/payouts'
import type { Payout, PayoutFields } from '../member/payouts'
import { applicantOf, rewardsOf } from '../member/promoters'
import { counts, kept } from '../order/refund-money'
import { daysAgo, moment, sum } from '../random'
import { answers, find, number, refuse, rows, text } from '../routes'
import type { Area } from '../routes'
import type { Shop } from '../shop'
import { headOffice } from './office'

declare module '../shop' {
  interface Shop {
    /** the rewards that promoters have asked for, the newest first */
    rewardWithdrawals: Payout[]
  }
}

/** A promoter asks for a reward. No page of the app plays the one who does. */
export const withdrawReward = (shop: Shop, member_id: number, fields: PayoutFields) =>
  askPayout(shop, shop.rewardWithdrawals, member_id, fields)

function rowOf(shop: Shop, one: Payout): PromoterWithdrawal {
  const { avatar, nickname } = memberEver(shop, one.member_id)!
  // The member's present avatar and nickname come last and so win over fields of the same name in
  // the payout row.
  return { ...payoutRow(one), avatar, nickname }
}

function detailOf(shop: Shop, one: Payout): PromoterWithdrawalDetail {
  const member = memberEver(shop, one.member_id)!
  const { avatar, nickname, mobile, promoter, id } = member
  // The request being shown is among these, so the sums below include it.
  const own = shop.rewardWithdrawals.filter(other => other.member_id === id)
  const paid = payoutSums(own, '2')
  // Still open are both those waiting for their check and those that wait only for the money.
  const open = payoutSums(own, '0', '1')
  const { total, waiting } = rewardsOf(shop, member)
  // The account is spread over the row, so its fields win where names meet. Without a paid request
  // there is no latest one: its time stays undefined and its amount reads "0.00".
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
    laterly_Time: paid.latest?.pay_time,
    laterly_money: paid.latest?.amount ?? '0.00',
    already_apply_price: paid.total,
    already_apply_count: paid.count,
    wait_apply_price: open.total,
    wait_apply_count: open.count,
  }
}

/**
 * The type guard lets callers read promoter without asking again. The filter makes a new array, so
 * sorting the result leaves the shop's members in their order.
 */
const promotersOf = ({ members }: Shop, ...states: number[]) =>
  members.filter(
    (one): one is Member & { promoter: Promoter } => !!one.promoter && states.includes(one.promoter.status),
  )

function applicationRow(shop: Shop, member: Member & { promoter: Promoter }): PromoterApplication {
  const { id, avatar, nickname, realname, mobile, level_id, agent, create_time, promoter } = member
  const bought = shop.orders.filter(one => one.member_id === id && counts(one))
  // The agent level is named only for an approved agent; for others it stays empty, even where a
  // level is on record.
  return {
    ...{ member_id: id, avatar, nickname, realname, mobile },
    member_level_name: nameIn(shop.memberLevels, level_id),
    agent_level_name: agent?.status === CommissionAgentStatus.approved ? nameIn(shop.agentLevels, agent.level_id) : '',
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

/** None went to a balance: the members’ ledgers have no entry for it. */
const past: [promoter: number, days: number, fields: PayoutFields][] = [
  [1, 30, { type: '1', amount: '120.00', status: '2' }],
  [0, 21, { type: '1', amount: '80.00', status: '2' }],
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
    // Set before the early return, so that the routes find an empty list in a shop without
    // merchants.
    shop.rewardWithdrawals = []
    if (!shop.merchants.length) return
    const since = { apply_time: `${daysAgo(70)} 09:30:00`, become_time: `${daysAgo(69)} 11:05:00` }
    // Six members: the first three are approved and have brought 1, 2 and 3 merchants, the other
    // three applied 1, 2 and 3 days ago and still wait.
    shop.members.slice(30, 36).forEach((member, at) => {
      const state =
        at < 3
          ? { status: 1, brought: at + 1, ...since }
          : { status: 0, apply_time: `${daysAgo(at - 2)} 14:20:00`, become_time: '' }
      const apply_data = { 推广渠道: at % 2 ? '社区微信群' : '商会和同乡会', 预计每月推荐: `${at + 1} 家商户` }
      // The last one sends no form at all, which gives applicationRow its empty case.
      const answers = at === 5 ? {} : { apply_data }
      // A member who is a promoter already keeps that record, as ??= fills only a gap.
      member.promoter ??= { disable: at === 2 ? 1 : 0, invite_code: `TG88000${at}`, ...state, ...answers }
    })
    // The first number of a row in past is a position in this list, not a member id. It takes at
    // least three approved promoters, and an earlier one in the members' order would shift who
    // gets what.
    const promoters = promotersOf(shop, 1)
    // The rows run from 30 days ago to 1 day ago, so the ids from 9501 to 9507 grow with time.
    // What a row says itself is spread last and wins over the times worked out for it.
    past.forEach(([at, days, fields], index) => {
      withdrawReward(shop, promoters[at]!.id, {
        id: 9501 + index,
        ...pastTimes(fields.status, daysAgo(days), daysAgo(days - 1)),
        ...fields,
      })
    })
  },

  routes: headOffice([
    answers(promoterCount, ({ shop }) => {
      // A payout's status is text while a promoter's is a number, so the two are compared in
      // different ways here.
      const at = (status: string) => shop.rewardWithdrawals.filter(one => one.status === status).length
      return { check_count: promotersOf(shop, 0).length, check_apply_count: at('0'), check_remit_count: at('1') }
    }),

    answers(promoterList, ({ shop, query }) => {
      const found = promotersOf(shop, 1).filter(
        one => named(one, query) && within(one.promoter.become_time, query, 'become_time'),
      )
      const page = rows(found, query)
      // Rewards are added up after the page was cut, so only for the rows that are shown.
      return {
        ...page,
        list: page.list.map(({ id, avatar, nickname, promoter }) => {
          const { total, withdrawn } = rewardsOf(shop, { id, promoter })
          const disable = text(promoter.disable)
          return { member_id: id, avatar, nickname, all_prize_money: total, withdraw_money: withdrawn, disable }
        }),
      }
    }),

    answers(checkList, ({ shop, query }) => {
      const { status, level_id } = query
      // Approved promoters are left out here and belong to promoterList. An empty filter lets
      // everyone pass, and a level matches only approved agents. Times written year first sort as
      // text, here the newest first.
      const found = promotersOf(shop, 0, -1)
        .filter(
          one =>
            named(one, query) &&
            within(one.promoter.apply_time, query, 'apply_time') &&
            (!text(status) || text(one.promoter.status) === text(status)) &&
            (!text(level_id) ||
              (one.agent?.status === CommissionAgentStatus.approved && text(one.agent.level_id) === text(level_id))),
        )
        .sort((one, other) => other.promoter.apply_time.localeCompare(one.promoter.apply_time))
      const page = rows(found, query)
      return { ...page, list: page.list.map(one => applicationRow(shop, one)) }
    }),

    /** Whom the shop has refused may be taken on after all. */
    answers(promoterChangeStatus, call => {
      const status = number(call.query.status)
      // The status is changed on the member's own record, so the applicant moves between checkList
      // and promoterList with no list to update.
      const promoter = applicantOf(call)
      if (status === 1) return void Object.assign(promoter, { status, become_time: moment() })
      if (status !== -1) refuse('审核状态不正确')
      // The cause is worked out before anything is assigned, so a missing or blank one is refused
      // with the record unchanged. This counts on refuse not returning, as does the check above.
      Object.assign(promoter, { status, cause: text(call.query.refuse_cause).trim() || refuse('请填写拒绝原因') })
    }),

    answers(withdrawApplyList, ({ shop, query }) => {
      // Without a status the list shows those waiting for their check, not all of them; without a
      // type it shows every type.
      const found = shop.rewardWithdrawals.filter(
        one =>
          one.status === (text(query.status) || '0') &&
          (!text(query.type) || one.type === text(query.type)) &&
          named(memberEver(shop, one.member_id)!, query) &&
          within(one.apply_time, query, 'apply_time'),
      )
      const page = rows(found, query)
      return { ...page, list: page.list.map(one => rowOf(shop, one)) }
    }),

    answers(withdrawApplyDetail, ({ shop, query }) => ({
      data: detailOf(shop, find(shop.rewardWithdrawals, query.id, '提现申请不存在')),
    })),

    ...payoutSteps(
      { check: withdrawCheck, refuse: withdrawRefuse, cancelCheck: withdrawCancelCheck, remit: withdrawRemit },
      shop => shop.rewardWithdrawals,
      '推广员提现',
    ),
  ]),
}
