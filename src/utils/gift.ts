import { giftValidity } from '@/api/goods-form'
import type { GiftpackageWriteOffDetail } from '@/api/verify'
import { format } from '@/utils/dates'
import { is } from '@/utils/flags'

type Validity = Pick<GiftpackageWriteOffDetail, 'time_type' | 'start_effective_time' | 'end_effective_time'>

/** The moments between which a gift can be used, or until which. */
export const validityOf = ({ time_type, start_effective_time: start, end_effective_time: end }: Validity): string[] =>
  ({ 0: ['长期有效'], 1: [`${start}-`, end], 2: [end] })[time_type] ?? []

/** Whether a gift's time has not begun. Whether it has ended is the server's to say. */
export const isTooEarly = (
  { time_type, start_effective_time = '' }: Pick<Validity, 'time_type'> & Partial<Validity>,
  now = new Date(),
) => is(time_type, giftValidity.range) && format(now) < start_effective_time
