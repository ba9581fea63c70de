/*
 * Takes colours to their place in the field and back, which must give the same colour as six
 * capital digits, and checks fixed places and unreadable texts.
 */
import { expect, test } from 'vitest'
import { colorName, lightnessAt, placeOf } from './color'

const nameAt = (place: NonNullable<ReturnType<typeof placeOf>>) =>
  colorName(place.hue, place.across, lightnessAt(place))

test.each([
  ['#FFF', '#FFFFFF'],
  ['#000000', '#000000'],
  ['#abc', '#AABBCC'],
  ['#1F6DED', '#1F6DED'],
  ['#e5383b', '#E5383B'],
  ['#00ff00', '#00FF00'],
])('the field finds %s again', (color, name) => {
  expect(nameAt(placeOf(color)!)).toBe(name)
})

// In the middle the lightness is 1 - 0.25 - 0.5 / 1.5, about 0.417, which makes red 53 and the
// other two 159.
test('white lies at the top, black at the bottom, and the middle is a blue green', () => {
  expect(placeOf('#ffffff')).toEqual({ hue: 0, across: 0, down: 0 })
  expect(placeOf('#000')?.down).toBe(1)
  expect(nameAt({ hue: 0.5, across: 0.5, down: 0.5 })).toBe('#359F9F')
})

test.each(['', 'red', '#12', '#12345g'])('%j is no colour', text => {
  expect(placeOf(text)).toBeUndefined()
})
