import { ref, watch } from 'vue'
import type { Paging, Reply, Search } from '@/api/endpoint'
import type { FilterCell, FilterChoice, FilterValues, RangeCell } from '@/components/base/filters'
import { usePagedList } from '@/composables/usePagedList'
import type { Beside, ListLoad } from '@/composables/usePagedList'
import { usePageTimers } from '@/composables/usePageTimers'
import { navigateBack, topPage, usePage } from '@/platform/pages'
import { choicesOf } from '@/utils/codes'

/** Start and end of a span, each under both of the names that the server has for it. */
export const spanOf = ({ time1 = '', time2 = '' }: FilterValues, name = 'time', prefix = '') => ({
  [`${name}[0]`]: time1,
  [`${name}[1]`]: time2,
  [`${prefix}time1`]: time1,
  [`${prefix}time2`]: time2,
})

export const timeKinds: FilterChoice[] = [
  { id: 'create_time', name: '下单时间' },
  { id: 'expect_send_time', name: '配送时间' },
  { id: 'selffetch_expect_send_time', name: '自提时间' },
]
export const timeCell = (title: string, kinds?: FilterChoice[]): RangeCell => ({
  title,
  from: 'time1',
  until: 'time2',
  quick: true,
  ...(kinds && { kinds: { field: 'time_type', choices: kinds } }),
})

/** A choice of one, or of all, in a sheet of the same title. */
export const choiceCell = (title: string, field: string, choices: FilterChoice[] = []): FilterCell => ({
  title,
  field,
  choices,
  all: true,
  sheetTitle: title,
})
export const wayCell = choiceCell('配送方式', 'dispatch_type', [
  { id: '1', name: '快递' },
  { id: '3', name: '同城配送' },
  { id: '2', name: '到店自提' },
])
export const merchantCell = (title: string, list: { shop_id: string | number; name: string }[] = []) =>
  choiceCell(
    title,
    'shop_id',
    list.map(({ shop_id, name }) => ({ id: shop_id, name })),
  )
export const storeCell = (list: { id: string | number; store_name: string }[] = []) =>
  choiceCell(
    '下单门店',
    'store_id',
    list.map(({ id, store_name }) => ({ id, name: store_name })),
  )
export const kindChoices = (names: Record<string, string> = {}) => choicesOf(names)

interface SortListOptions<P, Made> {
  filters: FilterValues
  /** the parameters of a search */
  query: (keywords: string, filters: FilterValues) => Beside<Made, P>
  pageSize?: number
  /** renews the rows each time the page is shown: what was finished elsewhere goes */
  everyShow?: boolean
  /** what the keywords are at first */
  keywords?: string
}

/** One of the lists of what is to be sorted, with its filters. Without its first page there is nothing to stay for. */
export function useSortList<T extends object, Made extends object, P extends Paging = Made & Search>(
  load: ListLoad<T, P>,
  { filters: initial, query, pageSize = 5, everyShow = false, keywords = '' }: SortListOptions<P, Made>,
) {
  const filters = ref(initial)
  const list = usePagedList(load as (params: Paging) => Promise<Reply<T>>, {
    pageSize,
    everyShow,
    params: text => query(text, filters.value),
  })
  list.keywords = keywords
  void list.reload()

  const { after } = usePageTimers()
  const page = usePage()
  watch(
    () => list.failed && !list.blocks.length,
    (failed, _, onCleanup) => {
      // another choice within that time is given its own
      if (failed) onCleanup(after(1500, () => topPage.value === page && void navigateBack()))
    },
  )
  /** What the cards hand on to the page that they open. */
  const chosen = (field: string) => String(filters.value[field] ?? '')
  return { list, filters, chosen }
}
