/*
 * Makes the text of a captcha and draws it as an SVG picture. The text is drawn from the keys of
 * the stroke table, and the picture looks each character up in that same table, so only texts made
 * of those keys can be drawn. Places, tilts, colour and lines are random on each call.
 */
import { randomInt } from 'node:crypto'

/** The strokes of each character on a field of 10 by 14, without those that look alike. */
const strokes: Record<string, string> = {
  2: 'M1 4Q1 0 5 0Q9 0 9 4Q9 7 1 14H9',
  3: 'M1 0H9L5 5Q9 5 9 9.500Q9 14 5 14Q2 14 1 12',
  4: 'M7 14V0L1 10H9',
  5: 'M9 0H2L1.5 6Q9 3 9 9Q9 14 5 14Q2 14 1 12',
  6: 'M8 0Q1 4 1 9.500Q1 14 5 14Q9 14 9 10Q9 6 5 6Q1 6 1 10',
  7: 'M1 0H9L4 14',
  8: 'M5 6.500Q1 6.5 1 3.200Q1 0 5 0Q9 0 9 3.200Q9 6.5 5 6.500Q1 6.5 1 10.200Q1 14 5 14Q9 14 9 10.200Q9 6.5 5 6.5',
  A: 'M1 14L5 0L9 14M2.5 9H7.5',
  C: 'M9 2.500Q8 0 5 0Q1 0 1 7Q1 14 5 14Q8 14 9 11.5',
  E: 'M9 0H1V14H9M1 7H7',
  F: 'M9 0H1V14M1 7H7',
  H: 'M1 0V14M9 0V14M1 7H9',
  K: 'M1 0V14M9 0L1 8M4 5.500L9 14',
  M: 'M1 14V0L5 8L9 0V14',
  N: 'M1 14V0L9 14V0',
  P: 'M1 14V0H5Q9 0 9 4Q9 8 5 8H1',
  R: 'M1 14V0H5Q9 0 9 3.700Q9 7.5 5 7.500H1M5 7.500L9 14',
  T: 'M1 0H9M5 0V14',
  W: 'M0 0L2.5 14L5 4L7.5 14L10 0',
  X: 'M1 0L9 14M9 0L1 14',
  Y: 'M1 0L5 7L9 0M5 7V14',
}
const characters = Object.keys(strokes)

/**
 * Characters may repeat. With 21 of them there are 21 to the power of 4, or 194481, texts.
 */
export const captchaText = () => Array.from({ length: 4 }, () => characters[randomInt(characters.length)]).join('')

/** Draws a text as bent strokes under a few lines: it stands nowhere in the picture's source. */
export function captchaPicture(text: string): string {
  // A curve from the left edge to the right one, its heights between 0 and 39 on a field 40 high.
  const line = () => `M0 ${randomInt(40)}Q${randomInt(180)} ${randomInt(40)} 180 ${randomInt(40)}`
  // The fourth letter starts at 24 + 3 * 38 = 138 plus at most 7, and is 15 wide after scaling, so
  // before its tilt it ends by 160 of 180.
  const letters = [...text].map(
    (character, index) =>
      `<path d="${strokes[character]}" transform="translate(${24 + index * 38 + randomInt(8)} ${8 + randomInt(6)}) rotate(${randomInt(36) - 18} 5 7) scale(1.5)"/>`,
  )
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 180 40">
  <rect width="180" height="40" fill="#eef2f9"/>
  <g fill="none" stroke="hsl(${randomInt(360)} 55% 38%)" stroke-width="2" stroke-linecap="round" stroke-linejoin="round">
    ${letters.join('')}
    <path d="${line()}${line()}" stroke-width="1" opacity=".6"/>
  </g>
</svg>`
}
