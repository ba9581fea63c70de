/*
 * Serves what the settlement screen needs and keeps what it enters. Counter settings are layered
 * key by key, with the shop's over the platform's over the defaults here. The guide and the remark
 * are written to the open statement, so they belong to that sale and not to the till.
 */
import {
  addGuide,
  getCheckstandAssSet,
  getGuideList,
  getPaySetting,
  remarkSaler,
  selectorGuide,
} from '../../src/api/cashier'
import type { CashierOptions, PaySetting } from '../../src/api/cashier'
import { platformSettings } from '../core/settings'
import { answers, find, text } from '../routes'
import type { Area } from '../routes'
import { statementOf } from './till'

/** Who may have served a customer. */
const guides = [
  { id: 71, name: '小林', mobile: '13700001004' },
  { id: 72, name: '陈阿姨', mobile: '13700001003' },
]

/** What the settlement reads beside the counter's other settings. */
const basic: CashierOptions = {
  assoc_type: 1,
  quick_payment_discount: [
    { title: '9 折', type: '0', count: '9' },
    { title: '减 5 元', type: '2', count: '5' },
    { title: '自定义', type: '1', count: '' },
  ],
  order_short_remark: [{ content: '不要袋子。' }, { content: '已试吃。' }, { content: '熟客，抹零。' }],
  payment_type_setting: { balance_type: '1' },
}

/**
 * Type 1 unless told otherwise; the balance alone is given type 0 below.
 */
const offered = (rate: string, type = '1') => ({ type, rate })

/** The balance has no row of its own at the settlement: it pays before the others do. */
export const paySetting: PaySetting = {
  scan: offered('0'),
  pay_code: offered('0'),
  cash: offered('-1'),
  other_pay: offered('2'),
  balance: offered('0', '0'),
  member_code: offered('0'),
}

/**
 * The payment settings are handed out as they stand, and the recharge and card routes derive
 * theirs from the same object, so a change to it shows there too.
 */
export const settlement: Area = {
  routes: [
    answers(getCheckstandAssSet, ({ shop }) => ({
      settings: {
        checkstand_ass_basic: {
          ...basic,
          ...platformSettings.checkstand_ass_basic,
          ...shop.settings.checkstand_ass_basic,
        },
      },
    })),
    answers(getPaySetting, () => ({ data: paySetting })),
    answers(getGuideList, () => ({ data: { list: guides } })),
    answers(selectorGuide, call => ({
      data: { list: guides.filter(guide => text(guide.id) === statementOf(call).guide_id) },
    })),
    answers(addGuide, call => {
      const id = text(call.query.guide_ids)
      // An empty id clears the guide, while an unknown one is refused. The id is stored as text
      // because the selected guide is looked up by comparing text.
      statementOf(call).guide_id = id && text(find(guides, id, '导购员不存在').id)
    }),
    answers(remarkSaler, call => {
      // Longer remarks are cut at 500 characters without an error. The text moves to the order
      // when its payment is booked.
      statementOf(call).remark = text(call.query.remarkSaler).slice(0, 500)
    }),
  ],
}
