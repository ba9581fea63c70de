import type { Scalar } from '@/api/endpoint'
import type { AttachGroup, AuditGoodsRecord } from '@/api/goods'
import type { CarrierFreight, CategoryNode, GiftPackageItem, GoodsOption, GoodsSpec, Named } from '@/api/goods-form'
import type { GoodsPage } from './form/load'
import type { FormGoods } from './form/model'

/** What may be chosen on pages/goods/select-store, and for which row of the opener. */
export interface StorePickRequest {
  /** "shop_store_data" and "store_data" of a count/time goods, "giftpackage", or empty */
  storeType?: string
  /** stores, or else pickup points */
  isStore?: boolean | number
  storeIds?: Scalar[]
  shopId?: Scalar
  title?: string
  placeholder?: string
  index?: number
}

export type StorePickResult = Required<Pick<StorePickRequest, 'storeType' | 'isStore' | 'storeIds' | 'index'>>

declare module '@/composables/useHandOff' {
  interface HandOffs {
    /** copies for pages/goods/edit-specs, and its answer */
    goodsSpecs: { specs: GoodsSpec[]; goods: FormGoods; supply: boolean; locked: boolean }
    isEditSpec: { specs: GoodsSpec[]; hasOption: Scalar; optionStatus: Scalar }
    /** copies for pages/goods/edit-options, and its answer */
    goodsOptions: {
      options: GoodsOption[]
      goods: FormGoods
      supply: boolean
      carrier: boolean
      locked: boolean
      virtual_list: Named[]
      diy_unit_list: Named[]
    }
    isEditOptions: { options: GoodsOption[] }
    /** the add-on groups of a goods for the pages that edit and choose them, and their answer */
    goodsAttach: { attach_option_list: AttachGroup[] }
    isEditAttach: { attach_option_list: AttachGroup[] }
    pickStores: StorePickRequest
    isSelectStore: StorePickResult
    /** these pages edit the form's own records: what was typed stays when they are left by the back key */
    goodsParams: { page: GoodsPage }
    wholesalerPrices: { page: GoodsPage }
    giftpackageItems: { gifts: GiftPackageItem[]; merchList: { shop_id: Scalar; name: string }[] }
    carrierFreight: { freight: CarrierFreight }
    /** a sub-merchant's goods that is to be passed or refused, with the main shop's places for it */
    auditGoods: { goods: AuditGoodsRecord; cate_list: CategoryNode[]; group_list: Named[] }
  }
}

export {}
