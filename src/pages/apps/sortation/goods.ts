import type { GoodsSortHeader, GoodsSortRow } from '@/api/sortation'
import { is, isOne } from '@/utils/flags'
import { isWeighed } from '@/utils/weighed'

/** What kind of goods it is, and whose. */
export const goodsTags = ({
  type,
  merch,
  store_id,
}: Pick<GoodsSortHeader, 'type' | 'store_id'> & { merch?: unknown }) =>
  [
    is(type, 1) && '实体商品',
    is(type, 18) && '称重商品',
    is(type, 8) && '批发商品',
    !!merch && '多商户',
    !is(store_id, 0, '') && '门店创建',
  ].filter(tag => tag !== false)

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
) =>
  isWeighed(goods)
    ? `${goods.can_sortation_weight_count}${goods.unit ?? ''}`
    : `${goods.can_sortation_count}${goods.diy_unit ?? ''}`
