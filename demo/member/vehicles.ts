import { ocrVin } from '../../src/api/member'
import { setFrameDetailSave } from '../../src/api/member-detail'
import { answers, find, refuse, text } from '../routes'
import type { Area } from '../routes'
import type { Shop } from '../shop'
import type { Member } from './member'

declare module '../shop' {
  interface Shop {
    /** what the shop may still have read and looked up */
    vehicleQuota: { license_ocr: number; frame_ocr: number; frame_search: number }
  }
}

const makers = [
  {
    brand_name: '启程',
    manufacturer: '启程汽车',
    series_name: '远山',
    name: '2022款 远山 1.5T 自动舒适型',
    price: '12.98',
  },
  {
    brand_name: '白鹿',
    manufacturer: '白鹿新能源',
    series_name: '溪谷',
    name: '2024款 溪谷 600km 长续航版',
    price: '21.59',
  },
]

/** What the registry knows of a frame number. The same number always has the same car. */
function lookUp(vin: string): { data: Record<string, unknown> } {
  const electric = vin.charCodeAt(16) % 2
  return {
    data: {
      vin,
      ...makers[electric],
      year: electric ? '2024' : '2022',
      rlxs: electric ? '纯电动' : '汽油',
      displacement: electric ? '' : '1.5',
      geartype: electric ? '单速变速箱' : '自动变速箱',
      zws: 5,
      length: 4680,
      width: 1860,
      high: 1690,
      wheelbase: 2710,
      is_rules: '1',
      is_import: 0,
      is_commercial: '0',
      img: 'https://example.test/car.jpg',
      model_list: [],
    },
  }
}

const frame = /[A-HJ-NPR-Z0-9]{17}/

/** A member's car, as the page of the member shows it. */
export const vehicleOf = ({ vehicleQuota }: Shop, { license_number, frame_number }: Member) => ({
  license_number,
  frame_number,
  ...(frame_number && { frame_detail: lookUp(frame_number) }),
  frame_search: vehicleQuota.frame_search,
})

export const vehicles: Area = {
  seed(shop) {
    shop.vehicleQuota = { license_ocr: 36, frame_ocr: 12, frame_search: 5 }
    if (shop.settings.has_tamsel)
      ['LPCA3E4C6N8216057', '', 'LBLB7G5D2R1099431'].forEach((vin, at) => (shop.members[at]!.frame_number = vin))
  },

  routes: [
    /** Knows a photo by its name, and takes any other for that of a known car. */
    answers(ocrVin, ({ platform, shop, query }) => {
      const photo = platform.files.get(text(query.url).split('/attachment/')[1] ?? '') ?? refuse('图片不存在')
      if (!shop.vehicleQuota.frame_ocr) refuse('车架号识别次数已用完')
      shop.vehicleQuota.frame_ocr--
      if (photo.name.includes('blurred')) refuse('未识别到车架号，请重新拍摄')
      return { license: frame.exec(photo.name)?.[0] ?? 'LPCK9T2B4P3071865' }
    }),

    /** A licence plate, or a frame number, which is looked up at the shop's expense. */
    answers(setFrameDetailSave, ({ shop, query }) => {
      const member = find(shop.members, query.id, '会员不存在')
      if ('license_number' in query) return void (member.license_number = text(query.license_number).trim())
      const vin = text(query.frame_number).trim().toUpperCase()
      if (vin) {
        if (frame.exec(vin)?.[0] !== vin) refuse('车架号不正确，请核对后重试')
        if (!shop.vehicleQuota.frame_search) refuse('车架号查询次数已用完')
        shop.vehicleQuota.frame_search--
      }
      member.frame_number = vin
      return { data: { ...(vin && lookUp(vin)), frame_search: shop.vehicleQuota.frame_search } }
    }),
  ],
}
