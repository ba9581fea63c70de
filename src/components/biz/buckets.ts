/** How a shortfall of empty buckets is settled. */
export const bucketOperations = [
  { id: 1, name: '确认补桶，已线下处理' },
  { id: 0, name: '无需补桶，订单完成' },
]

/** The buckets that the customer has handed back. An empty field means none. */
export function countBuckets(typed: string | number, due: number): { count: number; fault?: string } {
  const count = Number(String(typed).trim())
  if (!Number.isInteger(count) || count < 0) return { count: 0, fault: '请填写正确的取桶个数' }
  return { count, fault: count > due ? '实际取桶数量不得大于应还空桶数' : undefined }
}
