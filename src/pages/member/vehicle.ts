import type { FrameDetail, VehicleRecord } from '@/api/member-detail'
import type { InfoRow } from '@/components/base/InfoRows.vue'
import { hasMoved } from '@/utils/flags'

/** What is shown of a car, by the keys of the registry's record. */
export const VehicleAttributeLabels: Record<string, string> = {
  rlxs: '燃料形式',
  full_weight_zz: '核载质量',
  csjg: '车身结构',
  year: '年款',
  chassis_number: '底盘号',
  rear_brake_type: '后制动器类型',
  engine_model: '发动机型号',
  gyfs: '供油方式',
  gearnum: '变速箱档位数',
  high: '高度(mm)',
  rear_tyre_size: '后轮胎规格',
  price: '厂家指导价',
  driven_type: '驱动方式',
  body_type: '车体结构',
  vin: '车架号',
  displacement: '排量(L)',
  front_tyre_size: '前轮胎规格',
  brand_name: '品牌名称',
  market_date: '上市时间',
  version: '销售版本',
  front_brake_type: '前制动器类型',
  wheelbase: '轴距(mm)',
  zdgl: '最大功率',
  name: '车型车款',
  geartype: '变速箱号',
  market_price: '市场参考价',
  trackfront: '前轮距(mm)',
  ryxh: '燃油标号',
  is_rules: 'vin是否合规 1是 0否',
  displacement_ml: '排量(mL)',
  full_weight_max: '最大满载质量(kg)',
  cms: '车门数(个)',
  scale: '车辆级别',
  is_commercial: '是否商用 1 是 0 否',
  manufacturer: '厂商',
  is_import: '是否进口 0国产 1进口',
  parking_brake_type: '驻车制动类型',
  nedczhyh: '油耗',
  zws: '座位数(个)',
  series_name: '车系',
  gearbox: '变速箱',
  trackrear: '后轮距(mm)',
  full_weight: '整备质量(kg)',
  length: '长度(mm)',
  stop_date: '停产日期',
  zdml: '最大马力',
  width: '宽度(mm)',
  effluent_standard: '环保标准',
  qfs: '气缸数',
}

/** The car's attributes in the order of the record; the text "0" is a value, the number 0 is none. */
export const vehicleRows = (detail?: FrameDetail | null): InfoRow[] =>
  Object.entries(detail?.data ?? {})
    .filter(([key]) => Object.hasOwn(VehicleAttributeLabels, key))
    .map(([key, value]) => ({
      label: VehicleAttributeLabels[key]!,
      value: value ? String(value as string | number) : '',
      empty: '-',
    }))

const bare = (vin?: string) => (vin ?? '').trim().toUpperCase()

/** Whether a frame number was saved and looked up, by the member's car before and now. */
export function isLookedUp(sent: string, before: VehicleRecord, now: VehicleRecord): boolean | undefined {
  // the same number again shows only in what the shop has paid for
  const isPaid = hasMoved(before.frame_search, now.frame_search)
  if (bare(now.frame_number) === bare(sent)) return bare(before.frame_number) !== bare(sent) || isPaid
  // what was sent isn't known after a restart
  return bare(now.frame_number) === bare(before.frame_number) && !isPaid ? false : undefined
}
