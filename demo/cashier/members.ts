/*
 * Finds, registers and binds the members whom the counter serves. The bound member is kept on the
 * till: getMemberReceive sets it, two routes release it, and getMemberInfo and getMemberValidate
 * read it back. Validation therefore needs a bound member, and it marks the open statement,
 * without which placeSale refuses to spend coupons, points or balance.
 */
import {
  createMember,
  delStatmember,
  getMember,
  getMemberByVin,
  getMemberInfo,
  getMemberLevel,
  getMemberReceive,
  getMemberValidate,
  removeMember,
} from '../../src/api/cashier'
import type { CashierMember } from '../../src/api/cashier'
import { attachmentRoot } from '../core/attachment'
import { nameIn } from '../member/choices'
import { addMember } from '../member/create'
import { changePurse } from '../member/ledger'
import type { Member } from '../member/member'
import { moment } from '../random'
import { answers, find, number, refuse, text } from '../routes'
import type { Area, Call } from '../routes'
import { bindMember, memberOf, statementOf, tillOf } from './till'

/** Nobody has the number or the code: the counter offers to make a new member. */
const nobody = -820104

/** The code that a member shows at the counter. */
export const memberCode = ({ id }: Pick<Member, 'id'>) => `VIP${id}`

/**
 * An empty avatar stays empty instead of becoming the bare attachment root. The coupon count
 * leaves out those used or past their end.
 */
export const cashierMember = ({ shop, headers }: Pick<Call, 'shop' | 'headers'>, member: Member): CashierMember => ({
  id: member.id,
  avatar: member.avatar && attachmentRoot(headers) + member.avatar,
  nickName: member.nickname,
  mobile: member.mobile,
  levelName: nameIn(shop.memberLevels, member.level_id) || '默认会员',
  balance: member.balance,
  credit: member.credit,
  couponCount: shop.coupons.filter(one => one.member_id === member.id && !one.used_time && one.end_time > moment())
    .length,
  license_number: member.license_number,
  frame_number: member.frame_number,
})

function register({ shop, store, account, query }: Call) {
  const mobile = text(query.mobile)
  if (!/^1\d{10}$/.test(mobile)) refuse('请输入正确的手机号码')
  // getMember takes the first member with a number, so a second one with the same number could not
  // be found by it.
  if (shop.members.some(member => member.mobile === mobile)) refuse('该手机号已是会员')
  if (!text(query.nickName).trim()) refuse('请输入会员昵称')
  // Keeps the purses with an amount other than zero. A negative one stays in and is refused on the
  // next line, before the member is made.
  const purses = (['balance', 'credit'] as const).filter(purse => number(query[purse]))
  if (purses.some(purse => number(query[purse]) < 0)) refuse('初始余额和积分不能小于0')
  const member = addMember(shop, {
    mobile,
    nickname: text(query.nickName).trim(),
    realname: text(query.realName).trim(),
    come_from: 'checkstand',
    store_id: store?.id,
    sex: number(query.sex),
    birthday: text(query.birthday),
    remark: text(query.remark),
    level_id: number(query.levelId),
  })
  // Opening amounts are booked through the ledger under the cashier's name. The new member isn't
  // bound to the till here.
  for (const purse of purses) changePurse(shop, member, purse, query[purse], { kind: 'opening', by: account.username })
}

/**
 * Binding 0 means that nobody stands at the till.
 */
const release = (call: Call) => bindMember(tillOf(call), 0)

/** One member is bound to what a person has open at the counter, whatever the page. */
export const counterMembers: Area = {
  routes: [
    answers(getMember, call => {
      const { shop, query } = call
      const info = text(query.info)
      const shown = text(query.type) === 'barcode' ? memberCode : (member: Member) => member.mobile
      // The check on info keeps an empty search from finding a member without a mobile number.
      const member = shop.members.find(one => info && shown(one) === info) ?? refuse('未找到该会员', nobody)
      return { data: cashierMember(call, member) }
    }),

    answers(getMemberByVin, call => {
      const { shop, query } = call
      const plate = text(query.license_number)
      // Several members may share a plate, and all of them are returned.
      const found = shop.members.filter(member => plate && member.license_number === plate)
      return found.length
        ? { data: found.map(member => cashierMember(call, member)) }
        : refuse(`没有找到车牌为 ${plate} 的会员`)
    }),

    answers(getMemberReceive, call => {
      const { id, is_black } = find(call.shop.members, call.query.memberId, '会员不存在')
      // Refused before binding, so the till keeps the member it had.
      if (is_black) refuse('该会员已被拉黑')
      bindMember(tillOf(call), id)
    }),

    answers(removeMember, release),
    answers(delStatmember, release),

    answers(getMemberInfo, call => {
      const member = memberOf(call.shop, tillOf(call))
      // No bound member is a normal answer here, with an empty id, not a refusal.
      return { data: member ? cashierMember(call, member) : { id: '' } }
    }),

    answers(getMemberLevel, ({ shop }) => ({ data: { list: shop.memberLevels } })),

    answers(createMember, register),

    /** Lets the settlement spend what the member has. */
    answers(getMemberValidate, call => {
      const member = memberOf(call.shop, tillOf(call)) ?? refuse('请先选择会员')
      // The code must belong to the bound member: with member 7 at the till, only VIP7 passes.
      if (text(call.query.memberCode) !== memberCode(member)) refuse('会员码与当前会员不符')
      statementOf(call).verified = true
    }),
  ],
}
