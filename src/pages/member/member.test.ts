// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { memberActions } from './actions'
import { agentActs, agentState } from './agent'
import { cardText, optionText } from './card'
import { newMember, pickedMember } from './creation'
import { passwordFault, passwordForm, passwordRequest } from './password'
import { promoterState } from './promoter'
import { channelChoices, memberQuery, noFilters } from './query'
import { rechargeFault, rechargeForm, rechargeRequest } from './recharge'

test('a store offers only what the shop allows it', () => {
  // The member stays the same throughout, so a difference in the titles comes only from the place,
  // the cars or the two sets of permissions.
  const titles = (inStore: boolean, perms = {}, storePerms = {}, cars = false) =>
    memberActions({ balance_freeze: '1', is_black: 0, has_exchange: 1 }, { inStore, cars, perms, storePerms }).map(
      one => one.title,
    )
  const shopOnly = ['解冻余额', '赠送优惠券', '赠送礼品卡', '修改密码', '加入黑名单', '删除会员']
  expect(titles(false)).toEqual(shopOnly)
  expect(titles(false, { member_recharge_credit: 1 }, { member_balance_recharge: 1 })).toContain('充值积分')
  // Outside a store the store's permissions add nothing by themselves; the line before needed the
  // shop's own permission for points.
  expect(titles(false, {}, { member_balance_recharge: 1 })).toEqual(shopOnly)
  // In a store it is the other way round: the shop's permission alone opens nothing.
  expect(titles(true, { member_recharge_balance: 1 }, {}, true)).toEqual([])
  // The permission comes as the text "1" here and as a number elsewhere; both count.
  expect(titles(true, {}, { member_credit_recharge: '1' }, true)).toEqual(['充值积分', '删除会员'])
  expect(titles(true, { member_recharge_balance: 1 }, { member_coupon_send: 1 })).toEqual(['充值余额', '赠送优惠券'])
})

test('an application to sell for the shop is told from none by the kind of its code', () => {
  const acts = (status?: string | number) => agentActs({ status }, 7, false).map(act => act.title)
  // The number 0 means that nobody applied, whereas the text "0" below is an application that
  // waits. Turning codes into numbers on the way would merge the two.
  expect([undefined, '', 0].map(status => agentState({ status }))).toEqual(['none', 'none', 'none'])
  expect(agentState({ status: '0' })).toBe('applied')
  expect(acts('0')).toEqual(['删除', '审核通过'])
  expect(acts('1')).toEqual(['删除', '取消审核'])
  // A code that is neither waiting nor accepted leaves only the deletion.
  expect(acts(-1)).toEqual(['删除'])
  expect(agentActs({ status: 1 }, 7, true).every(act => act.ask.includes('队长'))).toBe(true)
  // An undefined status here stands for a record that is absent altogether, and "" for a record
  // without a status. Both must stay undefined rather than become "none".
  expect(['', undefined, '0', 1, -1].map(status => promoterState(status === undefined ? status : { status }))).toEqual([
    undefined,
    undefined,
    'applied',
    'promoter',
    'none',
  ])
})

test('money and points change by a plain amount with a reason', () => {
  const fault = (amount: string, remark = '补偿', purse: 'balance' | 'credit' = 'balance') =>
    rechargeFault(purse, { ...rechargeForm(), amount, remark })
  // `Number` reads "1e3" as 1000 and ".5" as 0.5, both above zero, so it takes `isAmount` to
  // refuse them.
  for (const amount of ['', '0', '0.00', '-1', '12.', '.5', '1e3']) expect(fault(amount)).toBe('请填写数字调整数量')
  expect(fault('12.5')).toBeUndefined()
  // The same 12.5 that passes as money is refused as points, which must be whole.
  expect(fault('12.5', '补偿', 'credit')).toBe('请填写正确填写积分')
  expect(fault('12', ' ')).toBe('请填写说明')
  expect(fault('12', '  ')).toBeUndefined()
  // The form holds 20 without a sign; `adds: 0` is what makes the sum -20.
  expect(rechargeRequest(3, { adds: 0, amount: '20', withdraw: 1, remark: '退卡' })).toEqual({
    member_id: 3,
    sum: -20,
    remark: '退卡',
    withdraw: 1,
  })
})

test('only the passwords that are switched on are checked and sent', () => {
  const fault = (change: object) => passwordFault({ ...passwordForm(), ...change })
  // A password was typed, but with both switches off it doesn't count as a change.
  expect(fault({ login: '123456' })).toBe('请先选择修改的密码类型')
  expect(fault({ changesLogin: true, login: '12345' })).toBe('请输入6位及以上的登录密码')
  // Both texts are long enough, so the check gets as far as comparing them.
  expect(fault({ changesLogin: true, login: '123456', loginAgain: '1234567' })).toBe('两次登录密码输入不一致')
  // Six characters are not enough for the payment password when one of them is a letter.
  expect(fault({ changesPay: true, pay: '12345a' })).toBe('请输入6位及以上的余额支付密码')
  expect(fault({ changesPay: true, pay: '123456', payAgain: '12345' })).toBe('请输入6位及以上的确认余额支付密码')
  // The payment password is typed while its switch is off, and its confirmation is empty: it must
  // neither raise a fault nor be sent.
  const form = { ...passwordForm(), changesLogin: true, login: 'secret1', loginAgain: 'secret1', pay: '123456' }
  expect(passwordFault(form)).toBeUndefined()
  expect(passwordRequest(form)).toMatchObject({ change_pay_password: 0, pay_password: '', login_password: 'secret1' })
  // With the switches reversed, the login password is still in the form and has to go out empty.
  const pays = { ...form, changesLogin: false, changesPay: true, payAgain: '123456' }
  expect(passwordRequest(pays)).toMatchObject({
    login_password: '',
    pay_password: '123456',
    confirm_pay_password: '123456',
  })
})

test('who was created with a balance is handed on with it', () => {
  // The balance stays the text "20" that was typed, while the credit left blank becomes the number
  // 0.
  const sent = { ...newMember(), mobile: '13800000001', balance: '20' }
  expect(pickedMember(7, sent, [])).toMatchObject({ id: 7, balance: '20', credit: 0 })
})

test('cards tell their price and time, one on trial nothing to pay', () => {
  const held = { name: '生活家', price: '30.00', is_forever: 0, card_days: 30, end_time: '2027-02-01', is_try: 0 }
  // Here the price passes through `Number` and loses its zeros, "30.00" to 30; a held card below
  // keeps the text as it came.
  expect(optionText({ id: 1, price: '30.00', days: 30, is_forever: '0' })).toBe('30元/30天')
  expect(optionText({ id: 1, price: '1999.50', days: 0, is_forever: 1 })).toBe('1999.5元/永久')
  expect(cardText(held)).toBe('生活家 (30.00元/30天，2027-02-01到期)')
  expect(cardText({ ...held, is_try: '1' })).toContain('(0元/30天')
  expect(cardText({ ...held, is_forever: '1' })).toBe('生活家 (30.00元/永久有效)')
})

test('the list asks for what its opener can use, and offers the channels of the shop', () => {
  // No filter is set, so what differs between the queries comes from the type alone.
  const query = (type: string) => memberQuery('小满', noFilters(), { type, bindWechat: '' })
  expect(query('merch_withdraw_selector')).toMatchObject({ keywords: '小满', name: '小满', bind_wechat: 0 })
  expect(query('')).toMatchObject({ keywords: '小满', name: '', 'balance[0]': '', 'create_time[1]': '' })
  // Only one application is switched on, so "wap" joins the two channels that need none.
  const codes = (chosen = '') => channelChoices(app => app === 'channel_wap', chosen).map(one => one.id)
  expect(codes()).toEqual(['wap', 'import', 'manual'])
  expect(codes('wxapp')).toContain('wxapp')
})
