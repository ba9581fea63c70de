// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { adds, connect, get, post } from '@/api/endpoint'
import type { Of, Rows, Search } from '@/api/endpoint'
import { useOnce } from './useOnce'
import { usePagedList } from './usePagedList'

interface Task {
  title: string
  place?: string
}
/**
 * Without a second type argument the endpoint takes no parameters at all.
 */
const taskCount = get<{ count: number }>('/task/count')
const taskList = get<Rows<Task>, Search & { place: string; done?: number }>('/task/list')
const taskFinish = post<object, Of>('/task/finish')
const taskAdd = adds<object, Task>('/task/add')

/**
 * The parameters that reached the transport, in the order of the calls.
 */
let sent: unknown[] = []
beforeEach(() => {
  sent = []
  // One stub answers for the four endpoints: error 0 makes the reply a success, and it carries
  // both a list and a count.
  connect({
    request: async ({ params }) => (sent.push(params), { error: 0, list: [], count: 0 }),
    isQuiet: () => false,
    say: () => {},
  })
})

// A marked call fails only the type check, and the marker becomes an error itself once its line is
// valid.
test('a call names what its endpoint needs, and nothing else', async () => {
  await taskCount()
  await taskFinish({ id: 5 })
  // @ts-expect-error it takes none
  await taskCount({ id: 5 })
  // @ts-expect-error none is given
  await taskFinish()
  // @ts-expect-error misspelt
  await taskFinish({ ids: 5 })
  // @ts-expect-error one too many
  await taskFinish({ id: 5, done: 1 })
  // The wrongly typed calls arrive too, since types don't exist at run time: six calls, six
  // entries, unchanged.
  expect(sent).toEqual([undefined, { id: 5 }, { id: 5 }, undefined, { ids: 5 }, { id: 5, done: 1 }])
})

test('a list is asked for by the names of its endpoint, and for its keywords once', async () => {
  const place = '一楼'
  // The first three treat the keywords differently: sent beside the place, sent as the place
  // instead, or dropped by the wrapper together with the page.
  const lists = [
    usePagedList(taskList, { params: () => ({ place }) }),
    usePagedList(taskList, { params: title => ({ place: title }) }),
    usePagedList(({ done }) => taskList({ place, done }), { params: () => ({ done: 1 }) }),
    // @ts-expect-error it needs a place
    usePagedList(taskList),
    // @ts-expect-error missing
    usePagedList(taskList, { params: keywords => ({ keywords }) }),
    // @ts-expect-error misspelt
    usePagedList(taskList, { params: () => ({ place, dnoe: 1 }) }),
    // @ts-expect-error no such name
    usePagedList(taskList, { params: () => ({ place }), searchKey: 'title' }),
    // @ts-expect-error it has no pages
    usePagedList(taskCount),
  ]
  // Only the valid lists search, one after the other, so the order in `sent` is fixed.
  for (const list of lists.slice(0, 3)) await list.search('灯')
  const first = { page: 1, pagesize: 20 }
  expect(sent).toEqual([
    { ...first, keywords: '灯', place },
    { ...first, place: '灯' },
    { place, done: 1 },
  ])
})

test('a change is sent under the names of its endpoint', async () => {
  const name = () => '新事项'
  // `request` maps the argument of the call to the names of the endpoint.
  const add = useOnce(taskAdd, { name, request: (title: string) => ({ title }) })
  await add('开门灯')
  // @ts-expect-error missing
  useOnce(taskAdd, { name, request: (place: string) => ({ place }) })
  // @ts-expect-error one too many
  useOnce(taskAdd, { name, request: (title: string) => ({ title, done: 0 }) })
  // The other two are built but never called, so there is one entry.
  expect(sent).toEqual([{ title: '开门灯' }])
})
