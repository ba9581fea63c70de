import { ref } from 'vue'
import { dashboardGetTradeData } from '@/api/dashboard'
import { useLatest } from '@/composables/useLatest'

/** The shop's trade of the last seven days, by one kind of figure. A kind counts as chosen once its figures are here. */
export function useTrade() {
  const kind = ref('orderCount')
  const { reply: trade, load } = useLatest(dashboardGetTradeData)

  async function loadTrade(type = kind.value) {
    if (await load({ days: 7, type })) kind.value = type
  }

  return { kind, trade, loadTrade }
}
