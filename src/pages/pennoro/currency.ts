import type { Scalar } from '@/api/endpoint'
import type { Converted, DraftLine } from '@/api/pennoro'
import type { InputCell } from '@/components/base/cells'
import { getGlobalStore } from '@/store'
import type { PlatformSettings } from '@/store/state'
import { isOn, isOne } from '@/utils/flags'
import { multiplyDecimals } from '@/utils/money'
import { priceTitle } from './draft'

/** The currency of a purchase amount, and the same amount in the other one where the shop reckons in two. */
export interface Amount {
  unit: string
  converted?: string
}

type Rates = Pick<
  PlatformSettings,
  `exchangerate_${'open' | 'pennoro_type' | 'coin' | 'rate'}` | 'has_exchangerate' | 'settings_inited'
>

/** Until the shop's settings have come nobody can say in which currency an amount is. */
const isKnown = ({ settings_inited }: Rates) => isOn(settings_inited)

const converts = ({ has_exchangerate, exchangerate_open }: Rates) => isOn(has_exchangerate) && isOn(exchangerate_open)

/** Of an amount that is being typed: type 0 is typed in 元, any other in the foreign currency. */
export function purchaseAmount(amount: Scalar, settings: Rates): Amount {
  if (!isKnown(settings)) return { unit: '' }
  if (!converts(settings)) return { unit: '元' }
  const { exchangerate_pennoro_type: type, exchangerate_coin: coin = '', exchangerate_rate } = settings
  const rate = Number(exchangerate_rate)
  const other = isOn(type) ? Number(amount) / rate : multiplyDecimals(amount, rate)
  return {
    unit: isOn(type) ? coin : '元',
    ...(rate && Number.isFinite(other) && { converted: `${other.toFixed(2)}${isOne(type) ? '元' : coin}` }),
  }
}

/** Of a posted one, which has kept what it was converted to. */
export function postedAmount(record: Converted, settings: Rates): Amount {
  if (!isKnown(settings)) return { unit: '' }
  if (!converts(settings)) return { unit: '元' }
  const { exchangerate_pennoro_type: type, exchangerate_coins: coin = '', exchangerate_price: price } = record
  return {
    unit: isOn(type) ? coin : '元',
    ...(isOn(price) && { converted: `${price}${isOne(type) ? '元' : coin}` }),
  }
}

/** The platform may have refused the settings, and says why. */
const awaited = () => getGlobalStore().settingsFault || '正在读取币种，请稍候'

/** What stands against posting what was paid for; whoever meets it need not wait for the next try. */
export function currencyFault() {
  const store = getGlobalStore()
  if (isKnown(store.settings)) return ''
  void store.getSettings()
  return awaited()
}

/** The field for what a piece has cost. */
export function priceCell(
  line: DraftLine | undefined,
  field: 'price' | 'buy_price',
  settings: Rates,
  /** the unit of a weight */
  per = '',
): InputCell<DraftLine> {
  const { unit, converted } = purchaseAmount(line?.[field] ?? '', settings)
  return {
    title: priceTitle,
    field,
    input: 'decimal',
    edge: true,
    placeholder: `请填写${priceTitle}`,
    unit: unit && [unit, per].filter(Boolean).join('/'),
    locked: !isKnown(settings),
    notes: [isKnown(settings) ? converted : awaited()],
  }
}
