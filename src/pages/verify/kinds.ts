import type { Reply } from '@/api/endpoint'
import {
  getCouponVerifyInfo,
  getDeliverwaterVerifyInfo,
  getSelfVerifyInfo,
  getTimeGoodsSelfVerifyInfo,
  writeOffDetailByCod,
} from '@/api/verify'

export interface VerifyCodeKind {
  name: 'giftpackage' | 'ticket' | 'timegoods' | 'coupon' | 'order'
  fits: (code: string, apps: { timegoods: boolean }) => boolean
  /** `other` is 1 after the person has confirmed the server's question; failures are shown by the desk */
  find: (code: string, other: number) => Promise<Reply<object>>
  /** the entry in which the confirm page takes the code */
  entry: 'code' | 'finish_code'
}

/** What a code is, by its length and first letters: the first kind that fits. */
export const codeKinds: VerifyCodeKind[] = [
  {
    name: 'giftpackage',
    fits: code => code.startsWith('LB'),
    find: (code, other) => writeOffDetailByCod({ code, ...(other && { other }) }, false),
    entry: 'code',
  },
  {
    name: 'ticket',
    fits: code => code.length === 14 && code.startsWith('WT'),
    find: (code, other) => getDeliverwaterVerifyInfo({ finish_code: code, other, code }, false),
    entry: 'finish_code',
  },
  {
    name: 'timegoods',
    fits: (code, { timegoods }) => timegoods && code.length === 10,
    find: (code, other) => getTimeGoodsSelfVerifyInfo({ code, other }, false),
    entry: 'finish_code',
  },
  {
    name: 'coupon',
    fits: code => code.length === 16,
    find: (code, other) => getCouponVerifyInfo({ code, other }, false),
    entry: 'finish_code',
  },
  {
    name: 'order',
    fits: () => true,
    find: (code, other) => getSelfVerifyInfo({ finish_code: code, other }, false),
    entry: 'finish_code',
  },
]

export const kindOf = (code: string, apps: { timegoods: boolean }) => codeKinds.find(kind => kind.fits(code, apps))!
