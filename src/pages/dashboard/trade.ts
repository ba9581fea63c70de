import { ref, shallowRef } from 'vue'
import { dashboardGetTradeData } from '@/api/dashboard'
import type { TradeData } from '@/api/dashboard'

/** The shop's trade of the last seven days, by one kind of figure. A kind counts as chosen once its figures are here. */
export function useTrade() {
  const kind = ref('orderCount')
  const trade = shallowRef<TradeData>()
  let latest = 0

  async function loadTrade(type = kind.value) {
    const mine = ++latest
    const reply = await dashboardGetTradeData({ days: 7, type })
    if (mine !== latest || reply.error !== 0) return
    kind.value = type
    trade.value = reply
  }

  return { kind, trade, loadTrade }
}
