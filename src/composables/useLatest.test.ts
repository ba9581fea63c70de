/*
 * Two overlapping loads get their answers in reverse order, which proves that the late reply to
 * the first neither replaces the newer value nor makes its `load` true.
 */
import { expect, test } from 'vitest'
import type { Reply } from '@/api/endpoint'
import { useLatest } from './useLatest'

test('the latest question counts, whatever answers last', async () => {
  const answers: ((value: string) => void)[] = []
  const { reply, load } = useLatest(
    () => new Promise<Reply<{ value: string }>>(done => answers.push(value => done({ error: 0, value }))),
  )
  const loads = [load(), load()]
  answers[1]!('second')
  answers[0]!('first')
  expect(await Promise.all(loads)).toEqual([false, true])
  expect(reply.value).toMatchObject({ value: 'second' })
})
