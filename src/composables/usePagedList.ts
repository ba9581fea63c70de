import { computed, reactive } from 'vue'
import { isLost } from '@/api/endpoint'
import type { Exactly, Paging, Reply, Scalar, Search, Success } from '@/api/endpoint'
import { onPageShow } from '@/platform/pages'
import { pause } from '@/utils'
import { failureText, whileOpening } from '@/utils/feedback'
import { sameId } from '@/utils/flags'
import { inManner } from '@/utils/request'

export interface Block<Row> {
  page: number
  rows: Row[]
  /** to be renewed when it comes near the screen */
  stale: boolean
}

/** Where a reply holds its rows, and what tells the end: the count of pages or rows, else a page that is not full. */
export interface RowsPart<Row> {
  list?: Row[]
  count?: number | string
  total?: number | string
  pageCount?: number | string
}

/** What each list is asked for by itself, and what a page asks of it besides. */
type Usual = Required<Paging> & Search
export type Beside<Made, P> = Exactly<Made, Omit<P, keyof Usual> & Partial<P>>

export interface PagedListOptions<Row, T, P, Made> {
  /** 0 leaves it to the server */
  pageSize?: number
  /**
   * search and filter parameters, read when the list starts anew, so that its pages belong together; a function that
   * takes the keywords names them itself
   */
  params?: (keywords: string) => Beside<Made, P>
  /** the name under which the keywords go out */
  searchKey?: NoInfer<keyof P & string>
  /** the part of the reply that holds the rows, where it is not the reply itself */
  part?: (reply: Success<T>) => RowsPart<Row>
  /** one reply has all rows */
  whole?: boolean
  /** loads when the page comes on screen, and renews then: the rows show what was done on the pages above */
  everyShow?: boolean
}

export interface PagedList<Row, T = object> {
  /** the loaded pages of rows */
  blocks: Block<Row>[]
  readonly rows: Row[]
  /** the latest reply, for what stands beside the rows */
  reply?: Success<T>
  count: number
  keywords: string
  loading: boolean
  finished: boolean
  failed: boolean
  /** what the server has refused the rows with */
  reason: string
  /** starts anew: the rows of an earlier choice go at once */
  reload(): Promise<void>
  /** the next page; ignored while one is on its way */
  more(): Promise<void>
  /** after a failed load: the same page again */
  retry(): Promise<void>
  search(keywords: string): Promise<void>
  /** renews the rows and keeps the place: those near the screen now, the others when they come near */
  refresh(): void
  renew(block: Block<Row>): Promise<void>
  /** Whether all loaded rows are renewed, those far from the screen too: what counts on all of them comes after that. */
  settled(): Promise<boolean>
}

type RowOf<T> = T extends { list: (infer Row)[] } ? Row : T extends { store: { list: (infer Row)[] } } ? Row : unknown

/** Rows that are renewed wait for an answer for so long, and are asked for again after a while. */
const timeout = 20000
const again = 5000

export interface ListLoad<T, P> {
  (params: P): Promise<Reply<T>>
  /** an endpoint tells its parameters here, also where they may be left out */
  readonly types?: (params: P) => unknown
}

/** The options may be left out where the endpoint needs nothing else than what each list is sent. */
type Given<P, Options> = Usual extends P ? [options?: Options] : [options: Options & { params: unknown }]

/** A list that the server sends in pages. Without `everyShow` the page calls `reload` for its first rows. */
export function usePagedList<T extends object, Made extends object, P extends Paging = Made & Usual, Row = RowOf<T>>(
  load: ListLoad<T, P>,
  ...given: Given<P, PagedListOptions<Row, T, P, Made>>
): PagedList<Row, T>
export function usePagedList<T extends object, Row>(
  load: (params: object) => Promise<Reply<T>>,
  {
    pageSize = 20,
    params,
    searchKey = 'keywords',
    part = reply => reply as RowsPart<Row>,
    whole = false,
    everyShow = false,
  }: PagedListOptions<Row, T, Record<string, unknown>, object> = {},
): PagedList<Row, T> {
  /** rows that couldn't be renewed: what they show is old, and is asked for until there is an answer */
  const lost = new WeakSet<Block<Row>>()
  const renewals = new Map<Block<Row>, Promise<void>>()
  /** counts the choices: a reply to an earlier one is dropped */
  let choice = 0
  let wanted = {}

  const loadPage = (page: number) => load({ ...wanted, page, ...(pageSize && { pagesize: pageSize }) })

  function take(page: number, answer: Success<T>): Row[] {
    const { list: found = [], count, total, pageCount } = part(answer) ?? {}
    // one with gaps in its numbering arrives as a record
    const rows = Object.values(found)
    const before = list.blocks.filter(block => block.page < page)
    // the server may send other numbers of rows than it was asked for
    const held = before.reduce((sum, block) => sum + block.rows.length, rows.length)
    list.reply = answer
    list.count = Number(whole ? held : (count ?? total ?? held))
    if (page >= list.blocks.length) {
      if (whole) list.finished = true
      else if (pageCount !== undefined) list.finished = page >= Number(pageCount)
      else list.finished = !rows.length || (count !== undefined ? Number(count) <= held : rows.length < pageSize)
    }
    return rows
  }

  async function next() {
    const mine = choice
    const page = list.blocks.length + 1
    list.loading = true
    list.failed = false
    const answer = await loadPage(page)
    if (mine !== choice) return
    list.loading = false
    list.failed = answer.error !== 0
    list.reason = answer.error ? failureText(answer) : ''
    if (answer.error === 0) list.blocks.push({ page, rows: take(page, answer), stale: false })
  }

  function reload() {
    choice++
    const plain = list.keywords && !params?.length && { [searchKey]: list.keywords }
    wanted = { ...plain, ...params?.(list.keywords) }
    list.blocks = []
    list.finished = false
    return next()
  }

  async function readAnew(block: Block<Row>) {
    block.stale = false
    const mine = choice
    const answer = await inManner({ quiet: lost.has(block), timeout }, () => loadPage(block.page))
    // a later renewal has ended before this one
    if (mine !== choice || !renewals.has(block)) return
    if (answer.error === 0) block.rows = take(block.page, answer)
    if (!isLost(answer)) return void lost.delete(block)
    lost.add(block)
    setTimeout(() => (block.stale = mine === choice), again)
  }

  const list = reactive({
    blocks: [],
    rows: computed(() => list.blocks.flatMap(block => block.rows)),
    reply: undefined,
    count: 0,
    keywords: '',
    loading: false,
    finished: false,
    failed: false,
    reason: '',
    reload,
    retry: next,
    async more() {
      if (!list.loading && !list.finished && !list.failed && list.blocks.length) await next()
    },
    search(keywords: string) {
      list.keywords = keywords
      return reload()
    },
    refresh() {
      if (list.blocks.length) list.blocks.forEach(block => (block.stale = true))
      else void reload()
    },
    async renew(block: Block<Row>) {
      if (!block.stale) return
      const renewal = readAnew(block)
      renewals.set(block, renewal)
      await renewal
      if (renewals.get(block) === renewal) renewals.delete(block)
    },
    async settled() {
      // what got no answer is asked for again, and says so when it gets none
      for (const block of list.blocks) if (lost.delete(block)) block.stale = true
      list.blocks.forEach(block => void list.renew(block))
      const underway = list.blocks.flatMap(block => renewals.get(block) ?? [])
      if (underway.length) await whileOpening(Promise.all(underway))
      return !list.blocks.some(block => lost.has(block))
    },
  }) as unknown as PagedList<Row, T>
  // rows that somebody has chosen before may be on their way
  if (everyShow) onPageShow(() => (list.loading && !list.blocks.length) || list.refresh())
  return list
}

/** Renews the list after a change of one of its rows, and ends when that row shows it, or when that takes long. */
export function renewRow<Row extends { id?: Scalar }>(list: PagedList<Row>, { id }: Row) {
  const block = list.blocks.find(({ rows }) => rows.some(row => sameId(row.id, id)))
  list.refresh()
  return block && Promise.race([list.renew(block), pause(8000)])
}
