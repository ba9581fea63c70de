import type { Reply, Scalar } from '@/api/endpoint'
import type { DraftLine, PaperBody } from '@/api/pennoro'
import { useOnce } from '@/composables/useOnce'
import type { ModalOptions } from '@/platform/feedback'
import { isBlank, isOn } from '@/utils/flags'
import { newRows } from '@/utils/readings'
import type { DocumentKind, Posted, Posting } from './documents'
import { amountOf, piecesOf } from './draft'
import { holds, sentGoods } from './posted'
import { useInventoryScope } from './scope'

export const stockQuestion = ({ question }: DocumentKind): ModalOptions => ({
  title: question(),
  content: '该操作将引起库存变动，请谨慎操作。',
})

interface Paper {
  remark: string
  /** what its page says beside */
  more?: Partial<PaperBody>
  /** fields of the lines beyond those of the kind */
  fields?: (keyof DraftLine)[]
}

/** What is sent of a document. */
export function documentBody(
  kind: DocumentKind,
  lines: DraftLine[],
  owner: object,
  { remark, more, fields = [] }: Paper,
): PaperBody {
  const sent = lines.map(line =>
    Object.fromEntries([...kind.fields, ...fields].map(field => [field, line[field] ?? ''])),
  )
  const stock = kind.owned && kind.list === 'stock_list'
  return { ...(stock && { sub: true }), remark, [kind.list]: sent, ...(kind.owned && owner), ...more }
}

const endsOf = ({ store_out_id = '', store_enter_id, type }: Partial<PaperBody> = {}) => ({
  ...{ store_out_id, store_enter_id },
  ...(isOn(type) && { type }),
})

type Sent = Pick<Posting, 'scope' | 'ends' | 'goods' | 'cost'>

/** Whether the list shows as much as was sent; what it doesn't show says nothing. */
function isOfSize({ kinds, pieces, cost }: Posted, sent: Sent) {
  // the list shows cents
  const isEqual = (shown: Scalar | undefined, own?: number) =>
    isBlank(shown) || own === undefined || Math.abs(Number(shown) - own) < 0.01
  return isEqual(kinds, sent.goods.length) && isEqual(cost, sent.cost) && piecesOf(sent.goods).includes(Number(pieces))
}

interface Newest {
  list: Posted[]
  /** what was sent is one of them */
  found?: boolean
}

/** The newest documents of a kind. After a lost answer those of the right size are opened: a colleague may have posted them. */
async function lookFor(kind: DocumentKind, sent: Sent, before?: Newest): Promise<Reply<Newest>> {
  const now = await kind.newest(sent)
  if (now.error !== 0 || !before) return now
  const alike = newRows(before, now).filter(one => isOfSize(one, sent))
  const papers = await Promise.all(alike.map(({ id }) => kind.linesOf(id, sent.ends)))
  if (papers.some(paper => paper.error === 0 && holds(paper.lines, sent.goods))) return { ...now, found: true }
  for (const paper of papers) if (paper.error !== 0) return paper
  return now
}

/** Posts documents of a kind, each of them once: its list tells what became of one whose answer was lost. */
export function usePosting(
  kind: DocumentKind,
  refresh: (lines: DraftLine[]) => unknown,
  /** shows a line that has changed since it was written */
  point: (line?: DraftLine) => void = () => {},
) {
  const { query, owner } = useInventoryScope()
  const send = useOnce(kind.change, {
    name: ({ goods }: Posting) => `${kind.word} ${goods.length} 款 ${piecesOf(goods)[1]} 件`,
    request: ({ body }: Posting) => body,
    via: kind.byShelf && (post => kind.byShelf!(query.value, point, post)),
    keep: ['scope', 'ends', 'goods', 'cost'],
    look: (sent, before?: Newest) => lookFor(kind, sent, before),
    made: (before, now) => now.found || (newRows(before, now).length ? undefined : false),
    refresh: ({ lines = [] }) => refresh(lines),
  })
  return (lines: DraftLine[], paper: Paper) =>
    send({
      scope: query.value,
      body: documentBody(kind, lines, owner.value, paper),
      ends: endsOf(paper.more),
      lines,
      goods: lines.map(sentGoods),
      cost: kind.price === 'price' ? amountOf(lines, 'price') : undefined,
    })
}
