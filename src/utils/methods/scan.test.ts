// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { notice, toast } from '@/platform/feedback'
import { shell } from '@/platform/shell'
import { scanText } from './scan'

// The last column is the notice left at the end: "-" is set before the scan, so finding it again
// means that nothing was shown.
test.each([
  ['reads a code', async () => ' A1\n', 'A1', '-'],
  ['is closed', async () => undefined, undefined, '扫码失败'],
  ['fails', () => Promise.reject(new Error('no scanner')), undefined, '扫码失败'],
])('the phone’s own scanner %s', async (_, scan, text, shown) => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  toast({ title: '-' })
  shell.scan = scan
  expect(await scanText('扫码失败')).toBe(text)
  expect(notice.value?.title).toBe(shown)
})

test('a second tap opens no second scanner', async () => {
  const scan = vi.fn(async () => 'A1')
  shell.scan = scan
  // Both calls start before either ends: the second finds `scanning` set and answers undefined at
  // once.
  expect(await Promise.all([scanText(), scanText()])).toEqual(['A1', undefined])
  expect(scan).toHaveBeenCalledOnce()
})
