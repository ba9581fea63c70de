import { payee, SettlementPayeeType } from '@/api/merch-settlement'
import type { FilterCell } from '@/components/base/filters'
import { getGlobalStore } from '@/store'
import { isOn } from '@/utils/flags'

export const settlementFilters = () => ({ type: '', 'time[0]': '', 'time[1]': '' })

/** By how it is paid, in the order given, and by when it was filed. */
export function settlementCells(
  ...ways: (keyof typeof SettlementPayeeType)[]
): FilterCell<ReturnType<typeof settlementFilters>>[] {
  const flows = isOn(getGlobalStore().settings.varlune_setting)
  const choices = [...ways, ...(flows ? [payee.balance] : [])].map(id => ({ id, name: SettlementPayeeType[id] }))
  return [
    { title: '结算方式', field: 'type', choices, all: true },
    { title: '申请时间', from: 'time[0]', until: 'time[1]', quick: true },
  ]
}
