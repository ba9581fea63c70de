// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import type { Reply } from '@/api/endpoint'
import { useWholeRecord } from './useWholeRecord'

interface Terms {
  ratio: string
  bank: string
}

/** A platform with one record, and a form on it. */
async function open() {
  // What the platform holds; the load hands out a copy, so typing in the form changes nothing here
  // before a save.
  const place = { data: { ratio: '5', bank: '江南' } }
  // closed gives its message only when the bank as it is now, as read and as typed are three
  // different names.
  const record = useWholeRecord(
    () => Promise.resolve<Reply<{ data: Terms }>>({ error: 0, data: { ...place.data } }),
    ({ data }) => data,
    { closed: (now, read, mine) => new Set([now.bank, read.bank, mine.bank]).size === 3 && '开户行已变更' },
  )
  await record.load()
  const save = (reply: Reply<object> = { error: 0 }) =>
    record.save(now => {
      // Written whatever the reply says, so a failing reply plays a save whose answer was lost.
      place.data = { ...now }
      return Promise.resolve(reply)
    })
  return { place, record, save }
}

test('what is typed after a save outlives the reading that follows, and a colleague’s change the next save', async () => {
  const { place, record, save } = await open()
  record.form.value!.ratio = '12'
  await save()
  record.form.value!.bank = '钱塘'
  place.data.ratio = '15'
  await record.load()
  expect(record.form.value).toEqual({ ratio: '15', bank: '钱塘' })
  await save()
  expect(place.data).toEqual({ ratio: '15', bank: '钱塘' })
})

test('what is put back after a lost answer is saved as it was', async () => {
  const { place, record, save } = await open()
  record.form.value!.ratio = '50'
  await save({ msg: '网络异常', code: 500 })
  record.form.value!.ratio = '5'
  place.data.bank = '钱塘'
  // The form is back at the 5 first read, but the platform holds 50, so 5 must still be sent.
  await save()
  expect(place.data).toEqual({ ratio: '5', bank: '钱塘' })
})

test('what a lost answer has saved is nobody else’s change, and a colleague’s still is one', async () => {
  const { place, record, save } = await open()
  record.form.value!.bank = '钱塘'
  await save({ msg: '网络异常', code: 500 })
  record.form.value!.bank = '西湖'
  // Counted against the 江南 first read, 钱塘 and 西湖 would make three names and a refusal.
  await save()
  expect(place.data.bank).toBe('西湖')
  place.data.bank = '太湖'
  record.form.value!.bank = '洞庭'
  // Here 太湖 is neither what this page saved, 西湖, nor what it typed, 洞庭, so nothing is written.
  expect(await save()).toEqual({ error: 1 })
  expect(place.data.bank).toBe('太湖')
})
