import { rights } from '../src/api/rights'
import type { Right, StorePower } from '../src/api/rights'
import { powerOf, rightOf } from './account/shops'
import { merchantOf } from './merch/merchants'
import type { Call } from './routes'

/** What a person may do where they work. */
export interface Rights {
  /** holds this permission of the shop, or of the store that was entered */
  can: (permission: Right) => boolean
  /** the shop lets this store do it; true in the shop itself */
  storeCan: (power: StorePower) => boolean
  inStore: boolean
  merchant: boolean
}

export function rightsOf(call: Pick<Call, 'shop' | 'account' | 'store'>): Rights {
  const { shop, account, store } = call
  const right = rightOf(shop, account.uid)
  const held = store ? (right.stores[store.id] ?? []) : right.perms
  const powers: Record<string, unknown> = powerOf(store)
  return {
    can: permission => held.includes(permission),
    storeCan: power => !store || powers[power] === 1,
    inStore: !!store,
    merchant: !!merchantOf(call),
  }
}

type Rule = (my: Rights) => boolean

const can =
  (permission: Right): Rule =>
  my =>
    my.can(permission)
const anyone: Rule = () => true

/** Parcels, and bookings that are used up. */
const sends: Rule = my => my.can(my.inStore ? 'order.manage' : 'order.send')
export const paysBack: Rule = my => my.can('order.close-and-refund') && my.storeCan('order.refund')
/** Whoever does more with orders than look at them answers a buyer's after-sale case. */
const answersCases: Rule = my =>
  (['manage', 'send', 'close', 'change-price', 'close-and-refund'] as const).some(right => my.can(`order.${right}`))
const verifies: Rule = my => my.can('apps.index.manage-wxapp') || my.can('apps.manageapp.manage-app')
export const mayRecharge =
  (purse: 'balance' | 'credit'): Rule =>
  my =>
    my.can(`member.recharge.${purse}`) || (my.inStore && my.storeCan(`member.${purse}.recharge`))
const keepsStock: Rule = my => rights.some(permission => permission.startsWith('pennoro') && my.can(permission))
const head =
  (permission: Right): Rule =>
  my =>
    !my.merchant && !my.inStore && my.can(permission)

/**
 * What each endpoint needs that changes something; the first line that fits counts, and a new endpoint gets one here.
 * Where it is anyone's, it is about the own account, or changes nothing.
 */
const rules: [route: RegExp, allowed: Rule][] = [
  [/\/order\/op\/(send|change-send|cancel-send|cancel-send-city-distribution)$/, sends],
  [
    /\/order\/op\/change-price$/,
    my => my.can(my.inStore ? 'order.manage' : 'order.change-price') && my.storeCan('order.price.change'),
  ],
  [/\/order\/op\/close$/, can('order.close')],
  [/\/order\/op\/pay$/, my => my.can('order.manage') && my.storeCan('order.confirm.payment')],
  [/\/order\/op\/(close-and-refund|single-refund)$/, paysBack],
  [/\/order\/refund\//, answersCases],
  [/\/order\/op\//, can('order.manage')],
  [/\/order\/verify\//, verifies],

  [/\/bookease\/manage\/order\/confirm$|\/booking\/manage\/index\/(finish|listbatch)$/, sends],
  [/\/bookease\/manage\/order\/refund$/, paysBack],
  [/\/bookease\/manage\/order\//, my => my.can('order.manage') || verifies(my)],
  [/\/booking\/manage\/index\/finish-mobile$|\/deliverwater\/manage\/tickets\//, verifies],
  [/\/timegoods\/manage\/check\/|\/giftpackage\/manage\/order\//, my => my.can('order.manage') || verifies(my)],
  [/\/dycoupon\/manage\/order\/(dy-coupon-send|submit)$/, verifies],
  [/\/dycoupon\//, anyone],

  [/\/backstage\/manage\/index\/submit$/, head('order.manage')],
  [/\/backstage\//, anyone],

  [/\/merch\/manage\/goods\//, head('merch.goods.manage')],
  [/\/merch\/manage\/index\/delete$/, head('merch.index.delete')],
  [/\/merch\/manage\/apply\/add-remark$/, head('merch.index.view')],
  [/\/merch\/manage\/(index|apply)\/|\/merch\/manage\/change-status$/, head('merch.index.manage')],
  // a merchant asks for its own money, and the shop pays
  [/\/merch\/manage\/withdraw\/apply$/, my => my.merchant && my.can('merch.settlement.overview.view')],
  [
    /\/merch\/manage\/withdraw\/wechat-remit$/,
    my => (my.merchant ? my.can('merch.settlement.overview.view') : !my.inStore && my.can('merch.index.manage')),
  ],
  [/\/merch\/manage\/(withdraw\/|promoter\/withdraw-)/, head('merch.index.manage')],
  [/\/manage\/goods\/add$/, my => my.can('goods.manage') && my.storeCan('goods.create')],
  [/\/manage\/goods\/|\/store\/store\/goods\/|\/supplier\/manage\/supplier-goods\//, can('goods.manage')],

  [/\/member\/recharge\/balance$/, mayRecharge('balance')],
  [/\/member\/recharge\/credit$/, mayRecharge('credit')],
  [/\/member\/coupon\/confirm-verify$/, verifies],
  // a merchant gives them away in the chat
  [/\/member\/coupon\/send$/, my => my.merchant || (my.can('member.list.manage') && my.storeCan('member.coupon.send'))],
  [/\/member\/index\/ocr-/, anyone],
  [/\/manage\/member\/|\/membercard\/manage\/|\/store-member\/|\/exchange-gift-card\//, can('member.list.manage')],
  [/\/commission\/manage\/(agent|apply)\/|\/merch\/manage\/promoter\//, head('member.list.manage')],

  [/\/checkstand\/assistant\//, can('checkstand.console.view')],
  [/\/checkstand\/console\//, my => my.can('checkstand.console.view') || my.can('order.manage')],
  [/\/facepay\/manage\/code\//, my => my.merchant || my.can('order.manage')],
  [/\/facepay\/manage\/helper\//, anyone],

  [/\/sortation\/manage\//, can('sortation.manage')],
  [/\/mttuan\/manage\//, can('mttuan.manage')],
  // whoever answers buyers may look into their buckets, and whoever pays orders back their deposits
  [/\/deliverwater\/manage\/deposit\/dispose$/, paysBack],
  [/\/deliverwater\/manage\/deposit\//, can('order.manage')],
  [/\/pennoro\/manage\/inspector\//, can('pennoro.inspector.manage')],
  // whoever has the inventory on the workbench keeps its documents
  [/\/pennoro\/manage\/allot\//, my => !my.merchant && keepsStock(my)],
  [/\/pennoro\/manage\//, keepsStock],

  [/\/apps\/bonuspacket\/manage\//, head('member.recharge.credit')],
  // the workbench leads everybody to the live rooms, and a merchant to its own
  [/\/apps\/(broadcast|livestream)\/manage\//, anyone],

  [/\/setting\/common\/merch\//, my => my.merchant],
  [/\/setting\/common\/base\//, head('apps.manageapp.manage-app')],
  [/\/voice-reminder|\/manageapp\/manage\/|\/apps\/manage\/perm\/|\/address\/utils\/|^POST \/(api|utility)\//, anyone],
  // agents and their settings
  [/\/apps\/customer\//, anyone],
]

export const ruleFor = (route: string) => rules.find(([path]) => path.test(route))?.[1]

/** A check of a package begins and counts by a GET. */
const changes = /^POST|\/inspector\/(begin-)?inspector$/

/** Reading is free; what changes something needs its right, whichever page it comes from. */
export const mayCall = (route: string, call: Pick<Call, 'shop' | 'account' | 'store'>) =>
  !changes.test(route) || (ruleFor(route)?.(rightsOf(call)) ?? false)
