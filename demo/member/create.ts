/*
 * Creates a member from the form of the back office. The route first checks the login data, the
 * opening amounts and the card option, then builds the member and stores it, and last books the
 * opening amounts through changePurse. The member must exist before that last step, because the
 * ledger entry carries its id and the purse is changed on the member itself.
 */
import { memberAdd } from '../../src/api/member'
import { mayRecharge, rightsOf } from '../rights'
import { daysAgo, moment } from '../random'
import { answers, find, refuse, text } from '../routes'
import type { Area, Call, Params } from '../routes'
import type { Shop } from '../shop'
import { changePurse } from './ledger'
import type { HeldCard, Member } from './member'

/** Somebody who has just joined. */
export function addMember(shop: Shop, change: Partial<Member>): Member {
  // The spread of change comes last, so whatever the caller passes replaces these defaults. A key
  // passed as undefined replaces its default too.
  const member: Member = {
    id: shop.nextId(),
    avatar: '',
    nickname: '',
    realname: '',
    mobile: '',
    create_time: moment(),
    come_from: 'manual',
    license_number: '',
    frame_number: '',
    address: { province: '', city: '', area: '', detail: '', lng: 0, lat: 0 },
    mobile_verified: 0,
    sex: 0,
    birthday: '',
    remark: '',
    balance: '0.00',
    credit: 0,
    balance_freeze: 0,
    is_black: 0,
    level_id: 0,
    tag_ids: [],
    ...change,
  }
  shop.members.push(member)
  return member
}

/** A card as it is from the day on which a member gets it. */
export function cardFrom(shop: Shop, option_id: unknown): HeldCard {
  // Only the option is known here, so the card is found through it. Without a match the next line
  // searches an empty list, and card! further down relies on that search refusing.
  const card = shop.memberCards.find(one => one.option.some(({ id }) => text(id) === text(option_id)))
  const option = find(card?.option ?? [], option_id, '会员卡规格不存在')
  // A negative number of days lies ahead: 30 days become daysAgo(-30), and the card lasts to the
  // end of that day. An empty end_time stands for a card without end.
  const end_time = option.is_forever ? '' : `${daysAgo(-Number(option.days))} 23:59:59`
  return { card_id: Number(card!.id), option_id: Number(option.id), end_time }
}

function checkLogin(shop: Shop, { mobile, password, password1 }: Params) {
  if (!/^1\d{10}$/.test(text(mobile))) refuse('手机号码格式不正确')
  if (shop.members.some(member => member.mobile === text(mobile))) refuse('该手机号已注册会员')
  if (text(password).length < 6) refuse('登录密码不能少于6位')
  if (password !== password1) refuse('两次登录密码输入不一致')
}

const amounts = { balance: /^\d+(\.\d{1,2})?$/, credit: /^\d+$/ }

/** What the member begins with; it takes the same rights as to add it later. */
function openingOf(call: Call) {
  const { query } = call
  // A typed zero stays in for now, so it still needs the right and the proper form. It is dropped
  // at the end because changePurse refuses a change of nothing.
  const given = (['balance', 'credit'] as const).filter(purse => text(query[purse]) !== '')
  for (const purse of given) {
    if (!mayRecharge(purse)(rightsOf(call))) refuse('您没有为会员充值的权限')
    if (!amounts[purse].test(text(query[purse]))) refuse(purse === 'balance' ? '初始余额不正确' : '初始积分不正确')
  }
  return given.filter(purse => Number(query[purse]))
}

export const memberCreation: Area = {
  routes: [
    answers(memberAdd, call => {
      const { shop, store, account, query } = call
      checkLogin(shop, query)
      const given = openingOf(call)
      const card = text(query.member_card_option_id) ? cardFrom(shop, query.member_card_option_id) : undefined
      // The level and the tags are looked up while this argument is built, before addMember stores
      // anything, so an unknown one leaves no half-made member behind.
      const member = addMember(shop, {
        mobile: text(query.mobile),
        mobile_verified: query.mobile_verified ? 1 : 0,
        avatar: text((query.avatar as string[])[0]),
        nickname: text(query.nickname) || text(query.mobile),
        realname: text(query.realname),
        birthday: text(query.birthday),
        remark: text(query.remark),
        store_id: store?.id,
        level_id: text(query.level_id) ? Number(find(shop.memberLevels, query.level_id, '会员等级不存在').id) : 0,
        tag_ids: ((query.tag_ids ?? []) as unknown[]).map(
          id => find(shop.memberTags, id, '会员标签不存在').id as number,
        ),
        ...(card && { card }),
      })
      // The purses start at zero and are filled by ledger entries, which keeps the sum of the
      // entries equal to what the member holds.
      for (const purse of given)
        changePurse(shop, member, purse, query[purse], { kind: 'opening', by: account.username })
      return { member_id: member.id }
    }),
  ],
}
