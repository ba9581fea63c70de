/*
 * Keeps a small list of printers for each shop, which the counter can page through and switch on
 * or off.
 */
import { changePrintStatus, getPrintList } from '../../src/api/cashier'
import type { CashierPrinter } from '../../src/api/cashier'
import { answers, find, refuse, rows, text } from '../routes'
import type { Area } from '../routes'

declare module '../shop' {
  interface Shop {
    printers: CashierPrinter[]
  }
}

const machines: [title: string, brand: string, on: string][] = [
  ['前台小票机', '58mm 热敏打印机', '1'],
  ['后厨出单机', '80mm 热敏打印机', '0'],
  ['仓库标签机', '标签打印机', '0'],
]

export const printers: Area = {
  seed(shop) {
    // Each shop gets objects of its own, so a switch in one leaves the others alone. The ids start
    // at 1 in every shop and are only unique within it.
    shop.printers = machines.map(([title, printerBrand, checkstandappStatus], index) => ({
      id: index + 1,
      ...{ title, printerBrand, checkstandappStatus },
    }))
  },

  routes: [
    answers(getPrintList, ({ shop, query }) => ({ data: rows(shop.printers, query) })),

    answers(changePrintStatus, ({ shop, query }) => {
      const status = text(query.checkstandapp_status)
      // The status is kept as text, and nothing but '0' or '1' gets past this check into the
      // record.
      if (!['0', '1'].includes(status)) refuse('打印机状态不正确')
      find(shop.printers, query.id, '打印机不存在').checkstandappStatus = status
    }),
  ],
}
