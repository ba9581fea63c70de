import { goodsAddPost, goodsEditPost, goodsList, storeGoodsList } from '@/api/goods'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { getGlobalStore } from '@/store'
import { isOn } from '@/utils/flags'
import { withKnownOutcome } from '@/utils/outcome'
import { goodsSaved } from './changes'
import { encode } from './form/encode'
import type { GoodsPage } from './form/load'

/** The tab of the goods list under which a goods of this status stands. */
const tabOf: Record<string, number> = { 4: 4, 0: -2 }

/** The newest goods of the same name: a lost answer to an added goods is found out by them. */
function sameName({ form: { goods } }: GoodsPage) {
  const list = isOn(getGlobalStore().isMultistore) ? storeGoodsList : goodsList
  return list({ page: 1, pagesize: 50, title: goods.title, status: tabOf[String(goods.status)] ?? 1 }, false)
}

/** Saves the form, an added goods only once, and leaves the page. */
export function useSave(current: () => GoodsPage, ask: () => string | undefined) {
  const { backAfter } = usePageTimers()
  let before = new Set<string>()

  const add = withKnownOutcome(() => goodsAddPost(encode(current())), {
    lookup: () => sameName(current()),
    made: now => now.list.some(goods => !before.has(String(goods.id)) && goods.title === current().form.goods.title),
  })

  async function post() {
    const page = current()
    if (page.mode === 'edit') return goodsEditPost(encode(page)).finally(goodsSaved)
    const known = await sameName(page)
    if (known.error !== 0) return known
    before = new Set(known.list.map(goods => String(goods.id)))
    return add().finally(goodsSaved)
  }

  return useAction(post, {
    ask,
    success: '保存成功',
    then: () => backAfter(current().mode === 'edit' ? 500 : 1500),
  })
}
