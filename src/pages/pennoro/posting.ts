import type { Scalar } from '@/api/endpoint'
import type { DraftLine, PaperBody } from '@/api/pennoro'
import { useOnce } from '@/composables/useOnce'
import type { ModalOptions } from '@/platform/feedback'
import { isBlank, isOn } from '@/utils/flags'
import { newRows } from '@/utils/readings'
import type { DocumentKind, Posting } from './documents'
import { amountOf, piecesOf } from './draft'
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

/** Posts documents of a kind, each of them once: its list tells what became of one whose answer was lost. */
export function usePosting(kind: DocumentKind, refresh: (lines: DraftLine[]) => unknown) {
  const { query, owner } = useInventoryScope()
  const send = useOnce(kind.change, {
    name: ({ kinds, pieces }: Posting) => `${kind.word} ${kinds} 款 ${pieces[1]} 件`,
    request: ({ body }: Posting) => body,
    keep: ['scope', 'ends', 'kinds', 'pieces', 'cost'],
    look: kind.newest,
    made(before, now, { kinds, pieces, cost }) {
      const since = newRows(before, now)
      // the list shows cents
      const isEqual = (shown: Scalar | undefined, own?: number) =>
        isBlank(shown) || own === undefined || Math.abs(Number(shown) - own) < 0.01
      const fits = since.some(
        one => isEqual(one.kinds, kinds) && isEqual(one.cost, cost) && pieces.includes(Number(one.pieces)),
      )
      return fits || (since.length ? undefined : false)
    },
    refresh: ({ lines = [] }) => refresh(lines),
  })
  return (lines: DraftLine[], paper: Paper) =>
    send({
      scope: query.value,
      body: documentBody(kind, lines, owner.value, paper),
      ends: endsOf(paper.more),
      lines,
      kinds: lines.length,
      pieces: piecesOf(lines),
      cost: kind.price === 'price' ? amountOf(lines, 'price') : undefined,
    })
}
