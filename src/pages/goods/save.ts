import { ref } from 'vue'
import type { Reply, Scalar } from '@/api/endpoint'
import { goodsAddPost, goodsEditPost, goodsList, goodsTab, merchGoodsList, storeGoodsList } from '@/api/goods'
import { useAction } from '@/composables/useAction'
import { useOnce } from '@/composables/useOnce'
import { usePageTimers } from '@/composables/usePageTimers'
import type { WholeRecord } from '@/composables/useWholeRecord'
import { navigateBack, onPageShow } from '@/platform/pages'
import { getGlobalStore } from '@/store'
import { isOn, sameId } from '@/utils/flags'
import { goodsSaved } from './changes'
import { encode } from './form/encode'
import type { GoodsPage } from './form/load'

interface Added {
  title: string
  body: ReturnType<typeof encode>
}

/** Where a new goods may stand, by its state and stock. */
const tabs = [goodsTab.sale, goodsTab.soldOut, goodsTab.waiting, goodsTab.warehouse]

/** The goods of a name: a new one among them is the one that was added. */
async function sameName({ title }: Pick<Added, 'title'>): Promise<Reply<{ ids: Scalar[] }>> {
  const { isMultistore, isMerch } = getGlobalStore()
  const list = isOn(isMultistore) ? storeGoodsList : goodsList
  const query = { page: 1, pagesize: 50, title }
  const replies = await Promise.all([
    ...tabs.map(status => list({ ...query, status })),
    // a merchant's new goods waits for the main shop first
    ...(isOn(isMerch) ? [merchGoodsList({ ...query, audit_status: 0 })] : []),
  ])
  const ids: Scalar[] = []
  for (const reply of replies) {
    if (reply.error !== 0) return reply
    ids.push(...reply.list.filter(goods => goods.title.trim() === title).map(goods => goods.id))
  }
  return { error: 0, ids }
}

/** Saves the form, an added goods only once, and leaves the page. */
export function useSave({ form, save }: WholeRecord<GoodsPage>, ask: () => string | undefined) {
  const { backAfter } = usePageTimers()
  const current = () => form.value!

  const add = useOnce(goodsAddPost, {
    name: ({ title }) => `新商品 ${title}`,
    request: ({ body }: Added) => body,
    keep: ['title'],
    look: sameName,
    made: (before, now) => now.ids.some(id => !before.ids.some(one => sameId(one, id))),
    refresh: () => goodsSaved(true),
  })

  function post(): Promise<Reply<object>> {
    const page = current()
    if (page.mode === 'edit') return save(now => goodsEditPost(encode(now)))
    return add({ title: String(page.form.goods.title).trim(), body: encode(page) })
  }

  /** the form takes nothing any more */
  const saved = ref(false)
  const { run, busy } = useAction(post, {
    ask,
    success: '保存成功',
    async then() {
      saved.value = true
      const isNew = current().mode !== 'edit'
      goodsSaved(isNew)
      await backAfter(isNew ? 1500 : 500)
      // another page may have come over it: a new goods would be added again
      saved.value = isNew
    },
    refused: () => goodsSaved(),
  })
  onPageShow(() => saved.value && void navigateBack())
  return { run, busy, saved }
}
