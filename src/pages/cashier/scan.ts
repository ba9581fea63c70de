import type { ProductSnMatch } from '@/api/cashier'
import { isOne } from '@/utils/flags'
import type { NamedGoods } from './added'

/** One unit of the goods that a scanned barcode stands for. */
export const lineOfMatch = (match: ProductSnMatch, productSn: string) =>
  ({
    title: match.title,
    productSn,
    goodsId: match.goods_id,
    optionId: isOne(match.has_option) ? match.option_id : '',
    num: 1,
    isChangeGoods: 0,
  }) satisfies NamedGoods
