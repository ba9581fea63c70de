/*
 * Turns chat texts into pieces that can be drawn, and face tokens into WeChat codes. Lookups built
 * once at load lead from a token or code to its place in the emotion tables, and that place gives
 * the picture. Both drawing functions share one splitter and differ in the pattern and the lookup
 * they hand it.
 */
import { baseURL } from '@/utils/host'
import { EmotionTable, WechatEmotionCodes } from './emotions'

/** A run of text, a face's picture, or a line break. */
export type Piece = { text: string } | { face: string; name: string } | { end: true }

export const faceToken = (title: string) => `[EM:${title}]`
/**
 * Places count from 0 and these files from 1, so place 0 is Expression_1. The WeChat pictures
 * below are numbered by the place itself.
 */
export const gridPicture = (at: number) => `${baseURL}h5/static/h5/images/image_o/emotion/Expression_${at + 1}@2x.png`
const picture = (at: number) => `${baseURL}static/dist/customer/image/emotion/Expression_${at + 1}@2x.png`
const wechatPicture = (at: number) => `${baseURL}static/dist/customer/image/emotion_qq/${at}.png`

const tokens = /\[EM:[\u4e00-\u9fa5a-zA-Z|]+\]/g
const placeOf = new Map(EmotionTable.map(({ title }, at) => [faceToken(title), at]))

const codePlaces = new Map(WechatEmotionCodes.map((code, at) => [code, at]))
/**
 * Codes such as /::) hold signs that mean something in a pattern; an unescaped bracket would make
 * the RegExp throw.
 */
const escaped = WechatEmotionCodes.map(code => code.replace(/[\\^$.*+?()[\]{}|]/g, String.raw`\$&`))
/**
 * The first alternative that fits wins, so a code that begins like a longer one must come after it
 * in the table.
 */
const codes = new RegExp(escaped.join('|'), 'g')

function piecesOf(text: string, pattern: RegExp, faceOf: (found: string) => Piece | undefined): Piece[] {
  const pieces: Piece[] = []
  const write = (part: string) =>
    part.split(/\r?\n/).forEach((line, at) => {
      if (at) pieces.push({ end: true })
      if (line) pieces.push({ text: line })
    })
  let from = 0
  for (const { 0: found, index } of text.matchAll(pattern)) {
    const face = faceOf(found)
    // An unknown token leaves `from` where it is, so it is written as text together with what
    // surrounds it.
    if (!face) continue
    write(text.slice(from, index))
    pieces.push(face)
    from = index + found.length
  }
  write(text.slice(from))
  return pieces
}

/** A text with face tokens, as it is drawn. */
export const faceTextToPieces = (text: string) =>
  piecesOf(text, tokens, token => {
    const at = placeOf.get(token)
    return at === undefined ? undefined : { face: picture(at), name: EmotionTable[at]!.title }
  })

/** A text that came through the WeChat official account, as it is drawn. */
export const wechatTextToPieces = (text: string) =>
  piecesOf(text, codes, code => ({ face: wechatPicture(codePlaces.get(code)!), name: code }))

/** A text for the WeChat official account. */
export const faceTokensToWechat = (text: string) =>
  text.replace(tokens, token => {
    const at = placeOf.get(token)
    return at === undefined ? token : `/${EmotionTable[at]!.code}`
  })
