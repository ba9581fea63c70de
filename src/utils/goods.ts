const goodsTypes: Record<string, string> = {
  1: '实体商品',
  2: '虚拟商品',
  3: '卡密商品',
  4: '预约商品',
  7: '计次时商品',
  8: '批发商品',
  9: '预约商品',
  13: '礼包商品',
  14: '权益商品',
  18: '称重商品',
  19: '预约服务',
  22: '水票商品',
}

/** The name of a goods type code, empty for a code that has none. */
export const getGoodsType = (code: number | string) => goodsTypes[code] ?? ''
