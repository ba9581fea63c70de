import type { Scalar } from '@/api/endpoint'
import { inspector } from '@/api/pennoro'
import type { PackageRecord, StockGoods } from '@/api/pennoro'
import { playSound } from '@/platform/audio'
import { useGlobalStore } from '@/store'
import { is, isOn } from '@/utils/flags'
import { tomedia } from '@/utils/media'

const finished = 2
export const isChecked = ({ pennoro_inspector }: PackageRecord) => is(pennoro_inspector, finished)

/** What stands against checking a package, as the text of a search that has found it alone. */
export function packageFault(found: PackageRecord) {
  if (isOn(found.refund_type)) return '存在售后中的商品，暂时无法验货'
  return isChecked(found) ? '已验货完成' : ''
}

/**
 * Counts a piece that was found in a package, and lets everybody around hear whether it belongs there. Nothing shows
 * whether one without an answer was counted: the package is begun anew then.
 */
export function usePackageCheck(package_id: Scalar) {
  const store = useGlobalStore()
  return async ({ id }: Pick<StockGoods, 'id'>) => {
    const reply = await inspector({ id: package_id, goods_id: id })
    const { correct, error } = store.settings.pennoro_inspector ?? {}
    const sound = reply.error === 0 ? correct : error
    if (sound) playSound(tomedia(sound))
    return reply
  }
}
