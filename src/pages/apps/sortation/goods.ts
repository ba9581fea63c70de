import { goodsKind } from '@/api/order-codes'
import type { GoodsSortHeader, GoodsSortRow } from '@/api/sortation'
import { is, isOne } from '@/utils/flags'
import { getGoodsType } from '@/utils/goods'
import { ownAmount } from './lines'

const toldKinds = [goodsKind.physical, goodsKind.weighed, goodsKind.wholesale]

/** What kind of goods it is, and whose. */
export const goodsTags = ({
  type,
  merch,
  store_id,
}: Pick<GoodsSortHeader, 'type' | 'store_id'> & { merch?: unknown }) =>
  [is(type, ...toldKinds) && getGoodsType(type), !!merch && '多商户', !is(store_id, 0, '') && '门店创建'].filter(
    tag => tag !== false,
  )

/** Goods as they stand on the shelf: an option has codes of its own. */
export function shelved<T extends Pick<GoodsSortHeader, 'goods_code' | 'product_sn' | 'has_option' | 'option'>>(
  goods: T,
) {
  const sold = isOne(goods.has_option) && goods.option
  return {
    ...goods,
    option_title: sold ? sold.title : '',
    goods_code: sold ? sold.goods_code : goods.goods_code,
    product_sn: sold ? sold.product_sn : goods.product_sn,
  }
}

/** What orders still wait for. */
export const leftOf = (
  goods: Pick<GoodsSortRow, 'type' | 'can_sortation_count' | 'can_sortation_weight_count' | 'unit' | 'diy_unit'>,
) => ownAmount(goods, goods.can_sortation_weight_count, goods.can_sortation_count)
