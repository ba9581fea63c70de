/*
 * Two tables give the name, icon and colours that stand for a channel. memberChannels is looked up
 * by a text key, orderChannels by position counted from 0. The order of the second table is
 * therefore part of its meaning: an entry put in the middle would shift the codes of those behind
 * it, so a new one belongs at the end. A number past the end gives undefined.
 */
import type { Component } from 'vue'
import Apps from '~icons/ri/apps-2-fill'
import Baidu from '~icons/ri/baidu-fill'
import Code from '~icons/ri/barcode-box-fill'
import Computer from '~icons/ri/computer-fill'
import Edit from '~icons/ri/edit-fill'
import Html from '~icons/ri/html5-fill'
import Import from '~icons/ri/import-fill'
import MiniProgram from '~icons/ri/mini-program-fill'
import Cashier from '~icons/ri/money-cny-box-fill'
import Phone from '~icons/ri/smartphone-fill'
import Douyin from '~icons/ri/tiktok-fill'
import Staff from '~icons/ri/user-shared-fill'
import Wechat from '~icons/ri/wechat-fill'

export interface Channel {
  name: string
  /**
   * The component itself, not its name, so it can be rendered without being registered.
   */
  icon: Component
  /**
   * The icon's own colour. The entries with a background set it to white, and the background then
   * carries the channel's colour.
   */
  colour: string
  /** under a white, smaller icon */
  background?: string
}

/**
 * One object serves both app and uapp, so a change here shows for both. The two App entries among
 * the order channels are separate: position 3 has another colour, and position 8 has this colour
 * with another icon.
 */
const app: Channel = { name: 'App', icon: Phone, colour: '#2a993b' }

/** Where a member came from, by the code `come_from`. */
export const memberChannels: Record<string, Channel> = {
  wechat: { name: '微信', icon: Wechat, colour: '#63bc30' },
  wxapp: { name: '微信小程序', icon: MiniProgram, colour: '#615caf' },
  pc: { name: '电脑端', icon: Computer, colour: '#fff', background: '#ffa92f' },
  wap: { name: 'H5', icon: Html, colour: '#ef6b43' },
  import: { name: '导入', icon: Import, colour: '#fff', background: '#59d3e1' },
  checkstand: { name: '收银台', icon: Cashier, colour: '#ff9d00' },
  baidu: { name: '百度小程序', icon: Baidu, colour: '#2e7aff' },
  app,
  uapp: app,
  manual: { name: '手动添加', icon: Edit, colour: '#fff', background: '#ccc' },
  pospal: { name: '收银系统', icon: Code, colour: '#ff6727' },
  dyapp: { name: '抖音小程序', icon: Douyin, colour: '#3f153a' },
}

/** Where an order was placed, by the code `create_from`. */
export const orderChannels: Channel[] = [
  { name: '微信公众号', icon: Wechat, colour: '#63bc30' },
  { name: '微信小程序', icon: MiniProgram, colour: '#615caf' },
  { name: 'H5', icon: Html, colour: '#ef6b43' },
  { name: 'App', icon: Phone, colour: '#63bc30' },
  { name: '电脑端', icon: Computer, colour: '#ffa92f' },
  { name: '代客下单', icon: Staff, colour: '#b3abfe' },
  { name: '收银台', icon: Cashier, colour: '#ff9d00' },
  { name: '百度小程序', icon: Baidu, colour: '#2e7aff' },
  { name: 'App', icon: Apps, colour: '#2a993b' },
  { name: '抖音小程序', icon: Douyin, colour: '#3f153a' },
]
