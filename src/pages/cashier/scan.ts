import type { AddGoods, ProductSnMatch } from '@/api/cashier'
import { isOne } from '@/utils/flags'

/** One unit of the goods that a scanned barcode stands for. */
export const lineOfMatch = (match: ProductSnMatch, productSn: string) =>
  ({
    productSn,
    goodsId: match.goods_id,
    optionId: isOne(match.has_option) ? match.option_id : '',
    num: 1,
    isChangeGoods: 0,
  }) satisfies AddGoods
