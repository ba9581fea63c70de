/*
 * Answers the settings call by laying layers over one another: the platform's defaults, addresses
 * built from the request's headers, then the changes of the session's shop. The later layer wins.
 * The merge is shallow, so a shop that changes a nested group such as manageapp has to give the
 * whole group.
 */
import { getSettings } from '../../src/api/core'
import type { PlatformSettings } from '../../src/store/state'
import { attachmentRoot } from './attachment'
import { answers, originOf } from '../routes'
import type { Area } from '../routes'

declare module '../shop' {
  interface Shop {
    /** what the shop's edition changes in the platform's settings */
    settings: Partial<PlatformSettings>
  }
}

/**
 * Defaults for each shop; baseUrl here is replaced in the answer by the origin of the request.
 */
export const platformSettings: PlatformSettings = {
  manageapp: {
    style: '#1F6DED',
    login_type: 0,
    login_img_type: 0,
    login_page_bg: '#1F6DED',
    login_img: '',
    login_button: '立即登录',
    login_button_color: '#1F6DED',
    login_button_bg: '#ffffff',
    sub_name: '一部手机，管好一家店',
    icon_type: '',
    icons: {},
    icons_name: { icon_backstage: '代客下单', icon_pennoro: '进销存', icon_livestream: '直播' },
    auto_upgrade: 1,
    homepage_review: 0,
  },
  manageapp_style: '#1F6DED',
  baseUrl: '/',
  is_single_site: 0,
  has_customer: 1,
  has_printer: 1,
  has_tamsel: 0,
  has_corvix_custom: 0,
  quick_reg: 1,
  has_check_delivery: 1,
  pennoro_inspector: { correct: 'clips/right.wav', error: 'clips/wrong.wav' },
  varlune_setting: 1,
  advance_type: 2,
  checkstand_ass_basic: {
    member_sign: 1,
    member_sign_info: { real_name: 0, birthday: 0, sex: 1, init_balance: 0, init_integral: 0, member_level: 1 },
    change_price: 1,
    member_service: { balance_recharge: 1, integral_recharge: 1, coupon_send: 1, membercard: 1 },
    mis_entity_goods: { timegoods: 1 },
  },
}

export const settings: Area = {
  seed(shop) {
    // Picked by shop id, with an empty object for other shops, which then keep the defaults. Shop
    // 104, for example, turns has_tamsel from 0 to 1.
    shop.settings =
      {
        101: { has_corvix_custom: 1 },
        104: {
          has_tamsel: 1,
          has_exchangerate: 1,
          exchangerate_open: 1,
          exchangerate_pennoro_type: 1,
          exchangerate_coin: '美元',
          exchangerate_rate: '0.14',
        },
      }[shop.id] ?? {}
  },

  open: [
    answers(getSettings, ({ platform, session, headers }) => ({
      settings: {
        ...platformSettings,
        attachment_root: attachmentRoot(headers),
        baseUrl: `${originOf(headers)}/`,
        wap: `${originOf(headers)}/#/pages/index/applyStore?shopId=${session.shopId ?? ''}`,
        ...platform.shops.find(shop => shop.id === session.shopId)?.settings,
      },
    })),
  ],
}
