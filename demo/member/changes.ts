/*
 * Carries out the changes that staff make to a member: money and points, personal data, passwords,
 * level, tags, card and removal. Each handler finds its member or members, checks the input and
 * then writes straight to the objects in the shop. refuse ends a call on the spot, so the checks
 * stand before the first write and a refused call leaves no half-made change. Removing a member
 * and binding or taking off a card also go through checkPassword.
 */
import {
  memberCardBind,
  memberCardRelieve,
  memberChangeBlack,
  memberChangeFreeze,
  memberChangeLevel,
  memberChangePassword,
  memberChangeTag,
  memberDelete,
  memberEdit,
  memberRechargeBalance,
  memberRechargeCredit,
  memberStoreDelete,
} from '../../src/api/member-detail'
import { checkPassword } from '../order/op'
import { hashPassword } from '../sessions'
import { answers, find, number, refuse, text } from '../routes'
import type { Area, Call, Params } from '../routes'
import { cardFrom } from './create'
import { changePurse } from './ledger'
import type { Purse } from './ledger'
import type { Member } from './member'

declare module './member' {
  // Set by memberChangePassword under the names that newPassword builds.
  interface Member {
    /** of the member's own passwords */
    loginHash?: string
    payHash?: string
  }
}

const missing = '会员不存在或已被删除'
/**
 * Some calls send the member as id instead of member_id. If that id is undefined, the default
 * applies and member_id is used.
 */
const memberOf = ({ shop, query }: Call, id = query.member_id) => find(shop.members, id, missing)
const membersOf = ({ shop, query }: Call) => {
  const ids = Array.isArray(query.member_id) ? query.member_id : refuse('请选择会员')
  // Everyone is looked up before the caller's loop starts, so one unknown id refuses the call with
  // nobody changed.
  return ids.length ? ids.map(id => find(shop.members, id, missing)) : refuse('请选择会员')
}

/** A switch that says what is to be, not that it is to change. */
const flag = (value: unknown) => (['0', '1'].includes(text(value)) ? Number(value) : refuse('参数不正确'))

/** Points and money that staff add or take away. Nobody holds less than nothing. */
const recharge = (purse: Purse) => (call: Call) => {
  const { shop, account, query } = call
  const member = memberOf(call)
  // A remark of nothing but spaces counts as missing.
  const remark = text(query.remark).trim() || refuse('请填写说明')
  flag(query.withdraw)
  // The sign of the sum picks the kind: -5 is a deduct, 5 is manual.
  const kind = number(query.sum) < 0 ? 'deduct' : 'manual'
  changePurse(shop, member, purse, query.sum, { kind, by: account.username, remark })
}

function changeMobile(call: Call, member: Member) {
  const mobile = text(call.query.mobile)
  if (!/^1\d{10}$/.test(mobile)) refuse('手机号码格式不正确')
  // Members may keep their own number. Deleted ones have left this list, so their numbers can be
  // used again.
  if (call.shop.members.some(one => one !== member && one.mobile === mobile)) refuse('该手机号已被其他会员使用')
  // flag runs while the object is built, so a wrong mobile_verified refuses before the number is
  // written.
  Object.assign(member, { mobile, mobile_verified: flag(call.query.mobile_verified) })
}

/** Each field stands under its own name; `value` repeats it. */
const fields: Record<string, (call: Call, member: Member) => void> = {
  mobile: changeMobile,
  remark: ({ query }, member) => (member.remark = text(query.remark).slice(0, 500)),
  realname: ({ query }, member) => (member.realname = text(query.realname).trim().slice(0, 30)),
  // find gives undefined for anything but 1 or 2, and that is refused, 0 included.
  sex: ({ query }, member) => (member.sex = [1, 2].find(one => one === number(query.sex)) ?? refuse('请选择性别')),
  birthday({ query }, member) {
    const date = text(query.birthday)
    if (!/^\d{4}-\d\d-\d\d$/.test(date) || new Date(date) > new Date()) refuse('生日不正确')
    member.birthday = date
  },
}

function newPassword(query: Params, name: 'login' | 'pay', rule: RegExp, wrong: string) {
  // Both switches have to come as 0 or 1. With 0 the empty object adds nothing to the change, so
  // that password stays.
  if (!flag(query[`change_${name}_password`])) return {}
  const password = text(query[`${name}_password`])
  if (!rule.test(password)) refuse(wrong)
  if (password !== query[`confirm_${name}_password`]) refuse('两次密码输入不一致')
  return { [`${name}Hash`]: hashPassword(password) }
}

export const memberChanges: Area = {
  routes: [
    answers(memberRechargeBalance, recharge('balance')),
    answers(memberRechargeCredit, recharge('credit')),

    answers(memberEdit, call => {
      const member = memberOf(call, call.query.id)
      const field = text(call.query.field)
      // hasOwn keeps inherited names such as toString from passing as fields. The second test
      // wants the value itself to be sent, or a missing one could wipe what is stored.
      if (!Object.hasOwn(fields, field) || !(field in call.query)) refuse('不能修改该项资料')
      fields[field]!(call, member)
    }),

    answers(memberChangeBlack, call => {
      memberOf(call, call.query.id).is_black = flag(call.query.black)
    }),
    answers(memberChangeFreeze, call => {
      memberOf(call).balance_freeze = flag(call.query.freeze)
    }),

    answers(memberChangePassword, call => {
      const { query } = call
      // Both passwords are checked before either is stored: a wrong payment password also holds
      // back the new login password.
      const changed = {
        ...newPassword(query, 'login', /^.{6,20}$/, '登录密码应为6到20位'),
        ...newPassword(query, 'pay', /^\d{6}$/, '余额支付密码应为6位数字'),
      }
      if (!Object.keys(changed).length) refuse('请选择修改的密码类型')
      Object.assign(memberOf(call), changed)
    }),

    answers(memberChangeLevel, call => {
      // 0 takes the level away and is not looked up; other ids must exist.
      const level_id =
        number(call.query.level_id) && Number(find(call.shop.memberLevels, call.query.level_id, '会员等级不存在').id)
      for (const member of membersOf(call)) member.level_id = level_id
    }),

    answers(memberChangeTag, call => {
      const { shop, query } = call
      const ids = Array.isArray(query.tag_id) ? query.tag_id : refuse('请选择标签')
      const tags = ids.map(id => Number(find(shop.memberTags, id, '会员标签不存在').id))
      // Tags 1 and 2 with 2 and 3 added become 1, 2, 3, as the Set drops the repeat. With reset
      // they become 2 and 3, and an empty list with reset clears them.
      for (const member of membersOf(call))
        member.tag_ids = [...new Set([...(number(query.reset) ? [] : member.tag_ids), ...tags])]
    }),

    /** Orders and ledgers keep their rows: they are the shop's books. */
    answers(memberDelete, call => {
      const member = memberOf(call)
      checkPassword(call)
      call.shop.members.splice(call.shop.members.indexOf(member), 1)
      // The member object is kept here, so that rows which hold its id can still be traced to a
      // person.
      call.shop.deletedMembers.push(member)
    }),

    answers(memberStoreDelete, call => {
      const member = memberOf(call)
      const { id } = call.store ?? refuse('请先进入门店')
      if (member.left_stores?.includes(id)) refuse('该会员已不在本门店')
      // The member leaves one store and stays in the shop.
      member.left_stores = [...(member.left_stores ?? []), id]
    }),

    answers(memberCardBind, call => {
      const member = memberOf(call)
      checkPassword(call)
      // A trial card may be replaced without being taken off first.
      if (member.card && !member.card.is_try) refuse('该会员已有会员卡，请先解除')
      member.card = cardFrom(call.shop, call.query.option_id)
    }),

    answers(memberCardRelieve, call => {
      const member = memberOf(call)
      checkPassword(call)
      if (!member.card) refuse('该会员没有会员卡')
      delete member.card
    }),
  ],
}
