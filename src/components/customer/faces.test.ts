// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { faceTextToPieces, faceTokensToWechat, wechatTextToPieces } from './faces'
import type { Piece } from './faces'

/** Texts as they are, faces by the number of their picture. */
const shown = (pieces: Piece[]) =>
  pieces.map(piece => {
    if ('text' in piece) return piece.text
    return 'face' in piece ? Number(/(\d+)(@2x)?\.png$/.exec(piece.face)![1]) : '\n'
  })

test('only the tokens of known faces are drawn as pictures', () => {
  expect(shown(faceTextToPieces('你好[EM:微笑]'))).toEqual(['你好', 1])
  // Neighbouring faces have no empty text between them.
  expect(shown(faceTextToPieces('[EM:OK][EM:OK]'))).toEqual([73, 73])
  expect(shown(faceTextToPieces('[EM:不存在] <b>/::)</b>'))).toEqual(['[EM:不存在] <b>/::)</b>'])
  // A carriage return with its line feed is one break, and the empty line adds a break but no
  // text.
  expect(shown(faceTextToPieces('一\r\n\n[EM:耶]二'))).toEqual(['一', '\n', '\n', 86, '二'])
})

test('texts from WeChat have codes of their own', () => {
  expect(shown(wechatTextToPieces('/::)/::~'))).toEqual([0, 1])
  expect(shown(wechatTextToPieces('好/:<W>的/:--b，/::$'))).toEqual(['好', 56, '的', 17, '，', 6])
  // The code found here ends before the 0, which stays behind as text.
  expect(shown(wechatTextToPieces('/:<&0'))).toEqual([103, '0'])
  expect(shown(wechatTextToPieces('[EM:微笑]'))).toEqual(['[EM:微笑]'])
})

test('faces go to WeChat as its codes, all else as it is', () => {
  expect(faceTokensToWechat('[EM:微笑]a\n[EM:太极][EM:不存在]')).toBe('/::)a\n/:<&0[EM:不存在]')
})
