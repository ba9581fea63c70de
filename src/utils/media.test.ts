// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { getGlobalStore } from '@/store'
import { mediaDelete, medias, tomedia } from './media'

const root = 'https://files.shop/attachment/'
// Set anew for each test, because the last one changes the root in the shared store.
beforeEach(() => void (getGlobalStore().attachmentRoot = root))

test.each([
  ['a/b.png', `${root}a/b.png`],
  ['https://cdn/a.png', 'https://cdn/a.png'],
  ['', ''],
])('%j is shown from %j', (path, address) => {
  expect(tomedia(path)).toBe(address)
  expect(medias(path)).toBe(address)
})

// In a replacement string "$&" would insert the matched text; the second row holds only while the
// address is put in by a function.
test.each([
  ['a picture of the shop', 'a.png', `${root}a.png`],
  ['a name with a dollar sign', '$&.png', `${root}$&.png`],
  ['a picture from elsewhere', 'https://cdn/a.png', 'https://cdn/a.png'],
])('%s travels into the editor and back', (_, stored, shown) => {
  // Both quote styles and an upper-case tag are covered, and the way back must restore the markup
  // exactly, other attributes included.
  const html = (source: string) => `<p>${source}</p><IMG alt="a" src='${source}' width="9"><img src="${source}">`
  const edited = medias(html(stored))
  expect(edited.match(/src=.([^"']+)/g)).toEqual([`src='${shown}`, `src="${shown}`])
  expect(mediaDelete(edited)).toBe(html(stored))
})

test('text without pictures stays as it is', () => {
  // The flag forces the HTML path: without it, text that has no img tag is taken for a path and
  // gets the root in front.
  expect([medias('<p>a.png</p>', true), mediaDelete('<p>a.png</p>')]).toEqual(['<p>a.png</p>', '<p>a.png</p>'])
  getGlobalStore().attachmentRoot = ''
  expect(mediaDelete(`<img src="${root}a.png">`)).toBe(`<img src="${root}a.png">`)
})
