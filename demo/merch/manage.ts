/*
 * Lets the main shop list, inspect, change and remove its admitted merchants. The routes find a
 * merchant by its id, except the figures of a single one, which go by shop_id, and write straight
 * to the record in shop.merchants. Input is checked by throwing refusals ahead of the assignment,
 * so a refused call leaves the record as it was. Changes to the sign-in go through setSignIn and
 * closeAccount instead of being written to the record here.
 */
import {
  editMerchTag,
  editShowEndTime,
  manageChangeAccount,
  manageChangeExpireTime,
  manageChangePassword,
  manageChangeStatus,
  manageDelete,
  manageMerchEditGet,
  manageMerchList,
  merchDashboard,
  merchDetailDashboard,
  setSpecialAccount,
  updateMarginType,
} from '../../src/api/merch'
import { kept } from '../order/refund-money'
import { sum } from '../random'
import { answers, find, number, refuse, rows, text } from '../routes'
import type { Area, Call, Params } from '../routes'
import type { Shop } from '../shop'
import { nameFits, promoterOf } from './applications'
import { sentRecord } from './edit'
import { mallFigures, merchantFigures } from './figures'
import { showOf, termOf } from './merchants'
import type { Merchant } from './merchants'
import { headOffice } from './office'
import { closeAccount, setSignIn } from './sign-in'

const groups = [
  { id: 1, name: '生鲜' },
  { id: 2, name: '产地直发' },
]

const merchantAt = ({ shop, query }: Call) => find(shop.merchants, query.id, '商户不存在或已被删除')

/** A flag of the query, which has to be one. */
function flag(value: unknown): number {
  // The fallback of -1 makes a missing or unreadable flag fail the test below, where a fallback of
  // 0 would quietly switch something off.
  const state = number(value, -1)
  return state === 0 || state === 1 ? state : refuse('参数不正确')
}

/** What is read from a merchant for each filter; an empty one asks for nothing. */
const filters: Record<string, (merchant: Merchant) => unknown> = {
  margin_type: one => one.margin_type,
  // The filter compares as text, so '0' is a real value that finds the disabled merchants; only an
  // empty text skips a filter.
  status: one => one.status,
  expire_status: termOf,
  show_status: showOf,
}

function matches(merchant: Merchant, query: Params) {
  // Compares times as strings. A merchant whose expire_time is all zeros sorts before any real
  // date, so it drops out as soon as a lower bound is given.
  const within = (time: string, name: string) =>
    time >= text(query[`${name}[0]`]) && (!query[`${name}[1]`] || time <= text(query[`${name}[1]`]))
  return (
    nameFits(merchant, text(query.keywords)) &&
    Object.entries(filters).every(([name, read]) => !text(query[name]) || text(read(merchant)) === text(query[name])) &&
    (!text(query.group_id) || merchant.group_ids.includes(number(query.group_id))) &&
    within(merchant.check_time, 'check_time') &&
    within(merchant.expire_time, 'expire_time')
  )
}

function row({ goods, orders }: Shop, { id, shop_id, logo, name, contact_name, contact_tel }: Merchant) {
  // Orders and goods point to a merchant by shop_id, not by the id that the routes use.
  const own = orders.filter(order => order.merch_id === shop_id)
  return {
    ...{ id, logo, name, contact_name, contact_tel },
    goods_count: goods.filter(({ merch }) => merch?.shop_id === shop_id).length,
    order_count: own.length,
    pay_price: sum(own.map(kept)),
  }
}

/** The main shop's side of those who sell under its roof. */
export const manage: Area = {
  routes: headOffice([
    answers(merchDashboard, ({ shop }) => ({ data: mallFigures(shop) })),

    answers(manageMerchList, ({ shop, query }) => ({
      ...rows(
        shop.merchants.filter(merchant => matches(merchant, query)).map(merchant => row(shop, merchant)),
        query,
      ),
      groups_list: groups,
    })),

    answers(manageMerchEditGet, call => {
      const merchant = merchantAt(call)
      const member = call.shop.members.find(({ id }) => id === merchant.member_id)
      return {
        data: {
          ...sentRecord(merchant),
          ...promoterOf(call.shop, merchant),
          fields: JSON.stringify(merchant.fields),
        },
        member: member ? { nickname: member.nickname, mobile: member.mobile } : null,
        formData: { settle_type: merchant.settle_type },
        group_select: merchant.group_ids,
      }
    }),

    answers(merchDetailDashboard, ({ shop, query }) => {
      const merchant = shop.merchants.find(one => text(one.shop_id) === text(query.shop_id)) ?? refuse('商户不存在')
      return { data: merchantFigures(shop, merchant) }
    }),

    answers(manageDelete, call => {
      const { platform, shop } = call
      const merchant = merchantAt(call)
      // A paid margin blocks the deletion; updateMarginType can set the flag back to 0.
      if (merchant.margin_type) refuse('商户保证金未退款，请先退还保证金，再删除商户')
      // The account is closed while the record is still in the list, and should that throw, the
      // merchant stays.
      closeAccount(platform, shop, merchant)
      shop.merchants = shop.merchants.filter(one => one !== merchant)
      // The goods stay in the shop's list and are only marked with -1, so records that refer to
      // them can still find them.
      for (const goods of shop.goods) if (goods.merch?.shop_id === merchant.shop_id) goods.status = -1
    }),

    answers(editMerchTag, call => {
      const tags = (call.query.merch_tags ?? []) as { value: string }[]
      // Allows at most five tags of 1 to 15 characters each. A single bad tag refuses them all,
      // and no tags at all clears the list.
      if (tags.length > 5 || tags.some(({ value }) => !value || value.length > 15)) refuse('商户标签不正确')
      merchantAt(call).merch_tags = tags.map(({ value }) => ({ value }))
    }),

    answers(editShowEndTime, call => {
      const { show_end_time, show_switch } = call.query
      Object.assign(merchantAt(call), { show_end_time: text(show_end_time), show_switch: flag(show_switch) })
    }),

    answers(manageChangeExpireTime, call => {
      const { end_time, is_forever } = call.query
      // An end date may be missing only when the service runs forever. termOf looks at is_forever
      // first, so the empty expire_time stored then does no harm.
      if (!flag(is_forever) && !text(end_time)) refuse('请选择到期时间')
      Object.assign(merchantAt(call), { expire_time: text(end_time), is_forever: flag(is_forever) })
    }),

    answers(updateMarginType, call => {
      merchantAt(call).margin_type = flag(call.query.margin_type)
    }),

    answers(setSpecialAccount, call => {
      merchantAt(call).special_merchant_account =
        text(call.query.special_merchant_account) || refuse('请填写特约商户号')
    }),

    answers(manageChangeAccount, call => {
      // Only the account name is handed over; the password argument is left out, as saveMerchant
      // does for a blank one.
      setSignIn(call.platform, call.shop, merchantAt(call), text(call.query.account) || refuse('请填写账号'))
    }),

    answers(manageChangePassword, call => {
      const merchant = merchantAt(call)
      setSignIn(call.platform, call.shop, merchant, merchant.account, text(call.query.password) || refuse('请填写密码'))
    }),

    answers(manageChangeStatus, ({ shop, query }) => {
      const status = flag(query.status)
      // Accepts one id or a list of them. All are looked up before any status changes, so one
      // unknown id stops the whole batch.
      const chosen = [query.ids].flat().map(id => find(shop.merchants, id, '商户不存在或已被删除'))
      // A margin is held when it is marked as paid, is more than zero and has no refund yet. One
      // of '0.00' does not count.
      const held = ({ margin_type, margin_money, margin_refund_id }: Merchant) =>
        margin_type === 1 && Number(margin_money) > 0 && !margin_refund_id
      // Only disabling is checked, and one held margin stops it for all the chosen merchants.
      if (!status && chosen.some(held)) refuse('请先退还保证金后进行禁用')
      for (const merchant of chosen) merchant.status = status
    }),
  ]),
}
