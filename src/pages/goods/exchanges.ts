/*
 * Sends parts of the goods form to pages of their own and takes the answers back into the form.
 * Opening a part gives its data to the hand-off first and navigates second, so the data is waiting
 * when the page starts. The answer handlers are registered once, when the composable is set up,
 * and look up the current form each time they run. Some parts travel as copies or plain values and
 * return by an answer, others are the form's own records and need none.
 */
import { useHandOff } from '@/composables/useHandOff'
import { deepClone } from '@/utils'
import { is } from '@/utils/flags'
import { useRouter } from '@/utils/router'
import type { GoodsPage } from './form/load'
import { goodsEditUpdateOptions } from './form/options'
import type { Elsewhere } from './form/rows/kinds'
import type { StorePickResult } from './hand-offs'

/** The lists of places on the goods, by the row that has them chosen. */
const places = {
  selffetch: { field: 'selffetch_store_ids', isStore: 0, storeType: '' },
  arrival: { field: 'arrival_store_ids', isStore: 1, storeType: '' },
  shop_store_data: { field: 'shop_store_data', isStore: 1, storeType: 'shop_store_data' },
  store_data: { field: 'store_data', isStore: 1, storeType: 'store_data' },
} as const

/**
 * The pages on which parts of the form are edited: each gets a copy and answers with its own when it was confirmed.
 * Parameters, wholesale prices and gifts are the form's own records, so that the back key keeps what was typed.
 */
export function useExchanges(current: () => GoodsPage | undefined) {
  const { give, onAnswer } = useHandOff()
  const go = (path: string, query?: Record<string, unknown>) => void useRouter().push({ path: `/pages/${path}`, query })

  // Finds the list by storeType and isStore together, because selffetch and arrival share the
  // empty storeType and differ only in isStore. That may come back as text, hence Number. A pair
  // that matches no row changes nothing.
  function takePlaces({ storeType, isStore, storeIds }: StorePickResult, { goods }: GoodsPage['form']) {
    const place = Object.values(places).find(one => one.storeType === storeType && one.isStore === Number(isStore))
    if (place) goods[place.field] = storeIds
  }

  /** A handler for an answer, which needs the form to be there. */
  const into =
    <T>(apply: (answer: T, page: GoodsPage) => void) =>
    (answer: T) => {
      // The form is looked up when the answer arrives, not when the page was opened, so a reloaded
      // form gets it and an answer without a form is dropped.
      const page = current()
      if (page) apply(answer, page)
    }

  onAnswer({
    isEditSpec: into(({ specs, hasOption, optionStatus }, { form }) => {
      // The flags go in first because the rebuilding of the options is given form.goods. It also
      // gets the options as they were, and its result is merged over the form.
      Object.assign(form.goods, { has_option: hasOption, option_status: optionStatus })
      form.specs = specs
      Object.assign(form, goodsEditUpdateOptions(form.goods, form.options, specs, form.wholesaler_goods))
    }),
    isEditOptions: into(({ options }, { form }) => (form.options = options)),
    isEditAttach: into(({ attach_option_list }, { form }) => (form.goods.additional_specs = attach_option_list)),
    isSelectStore: into((answer, { form }) => takePlaces(answer, form)),
    commonText: into(({ content }, { form }) => (form.goods.auto_delivery_content = content)),
    commonEditor: into(({ content }, { form }) => (form.goods.content = content)),
  })

  /** By what is edited: hands the record over and names its page. */
  const exchanges: Partial<Record<Elsewhere, (page: GoodsPage) => string>> = {
    specs({ form, supply, carrier }) {
      // Goods in an activity, and those of a carrier, open with locked set.
      const locked = is(form.goods.activity_goods, 1) || carrier
      give('goodsSpecs', { specs: deepClone(form.specs), goods: deepClone(form.goods), supply, locked })
      return 'goods/edit-specs'
    },
    options({ form, supply, carrier, virtual_list, diy_unit_list }) {
      const locked = is(form.goods.activity_goods, 1) || carrier
      // Deep copies keep the form as it was when the page is left without confirming.
      const copies = { options: deepClone(form.options), goods: deepClone(form.goods) }
      give('goodsOptions', { ...copies, supply, carrier, locked, virtual_list, diy_unit_list })
      return 'goods/edit-options'
    },
    attach({ form: { goods } }) {
      // The fallback makes a missing list an empty one, and its length picks the page: with no
      // groups yet the selecting page opens, else the editing page.
      const attach_option_list = deepClone(goods.additional_specs ?? [])
      give('goodsAttach', { attach_option_list })
      return `goods/${attach_option_list.length ? 'edit' : 'select'}-additional-specs`
    },
    text({ form: { goods } }) {
      const placeholder = '请填写发货物内容'
      give('commonText', {
        content: String(goods.auto_delivery_content ?? ''),
        title: '发货内容',
        placeholder,
        maxlength: 5000,
      })
      return 'common/text'
    },
    editor({ form: { goods } }) {
      give('commonEditor', { content: String(goods.content ?? ''), title: '商品详情' })
      return 'common/editor'
    },
    params(page) {
      // The page object goes over uncopied, and no answer is awaited: what is typed lands in the
      // form at once.
      give('goodsParams', { page })
      return 'goods/edit-params'
    },
    wholesale(page) {
      give('wholesalerPrices', { page })
      return 'goods/wholesaler-prices'
    },
    gifts({ gifts, merch_list }) {
      give('giftpackageItems', { gifts, merchList: merch_list })
      return 'goods/giftpackage-data'
    },
    freight({ form: { goods } }) {
      // The dispatch record itself is handed over, and no handler above takes an answer for it.
      give('carrierFreight', { freight: goods.dispatch })
      return 'goods/carrier-dispatch'
    },
  }

  function open(what: Elsewhere) {
    const page = current()
    if (!page) return
    // The rows for places share one picker and are tried before the exchanges. The storeType and
    // isStore sent here must come back in the answer, since takePlaces finds the field by them.
    if (what in places) {
      const { field, isStore, storeType } = places[what as keyof typeof places]
      const storeIds = page.form.goods[field] ?? []
      give('pickStores', { storeType, isStore, storeIds, shopId: page.merch?.shop_id ?? '' })
      return go('goods/select-store')
    }
    // Not every part has an exchange; one without gives undefined and nothing opens.
    const path = exchanges[what]?.(page)
    if (path) go(path)
  }

  /** The main shop passes or refuses a merchant's goods; the page that does it leads back past the form. */
  function judge(type: 'pass' | 'refuse') {
    // Unlike open, this takes the form for granted, so it may be called only once the goods has
    // loaded.
    const { id, form, merch, cate_list, group_list } = current()!
    const { thumb, title, has_option, price, min_price, max_price } = form.goods
    // The price is shown with two decimals, so 36.5 becomes '36.50'.
    const goods = { id, thumb, title, has_option, price: Number(price).toFixed(2), min_price, max_price }
    const { audit_time, name } = merch ?? {}
    give('auditGoods', { goods: { ...goods, audit_time, name }, cate_list, group_list } as never)
    go('goods/check', { type, from: 'editGood' })
  }

  return { open, judge }
}
