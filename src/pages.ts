/*
 * Turns a compact list of directories and titles into the app's route table, and loads a page's
 * component by its route. The list is expanded once, when the module is evaluated: a row gets its
 * path and route from directory and name, its look from the small presets. Loading takes the same
 * route without a leading slash, makes a file key of it, and looks among the few pages globbed
 * here before it fetches the long list. Since one string serves as address and file name, a
 * renamed file needs its row renamed too.
 */
import type { Component } from 'vue'
import type { PageRow } from './platform/pages'

/**
 * What an entry may set itself. The three names left out are worked out from the list, so an entry
 * can't override its own address.
 */
type Look = Omit<PageRow, 'path' | 'route' | 'titleText'>
/**
 * A bare string is a title with no differences. In a pair the title may be undefined, which is not
 * the same as '': the row then carries undefined, not an empty text.
 */
type Pages = Record<string, string | [title: string | undefined, look: Look]>

const own: Look = { style: 'custom' }
const pale: Look = { backgroundColor: '#F0F4FD' }
const blue: Look = { backgroundColor: '#333FEB', titleColor: '#ffffff' }
/**
 * Only the title is white here; the background is a CSS variable and follows whatever value the
 * styles give it.
 */
const white: Look = { backgroundColor: 'var(--primary-color)', titleColor: '#ffffff' }
const still: Look = { disableScroll: true }
const pulls: Look = { enablePullDownRefresh: true }
/**
 * The index is given by hand and doesn't follow the table: dashboard has 0, customer 1 and mine 2,
 * though mine's row comes before customer's. A new tab needs a number of its own.
 */
const tab = (tabBarIndex: number): Look => ({ isQuit: true, isTabBar: true, tabBarIndex })

/** Every page in table order, by directory: its title, and how its navigation bar differs from the plain one. */
const directories: [directory: string, pages: Pages][] = [
  ['index', { index: ['', { ...own, isEntry: true, isQuit: true }], applyStore: ['', own] }],
  ['login', { index: ['', own] }],
  ['dashboard', { index: ['首页', { ...own, ...tab(0) }] }],
  ['mine', { index: ['店铺', tab(2)], out: '' }],
  [
    'account',
    {
      'change-password': '修改密码',
      profile: '用户资料',
      agreement: '',
      login: ['登录', own],
      'qrcode-login': ['扫码登录', own],
    },
  ],
  ['shop', { list: '选择店铺', 'store-list': '选择门店' }],
  [
    'account/forget',
    { index: '找回密码', 'mobile-or-email': '找回密码', question: '找回密码', 'set-new-password': '重新设置密码' },
  ],
  ['verify/douyinwriteoff', { index: '抖音券核销', 'select-goods': '抖音券核销商品', 'select-store': '门店列表' }],
  [
    'verify',
    {
      'history-douyinwriteoff': '核销记录',
      'history-douyinwriteoff-detail': '核销详情',
      index: '核销台',
      history: '查看核销记录',
      'history-coupon': '核销记录',
      'history-ticket': '核销记录',
      'history-giftpackage': '核销记录',
      'history-record': '核销记录',
      'confirm-coupon': '核销详情',
      'confirm-ticket': '核销详情',
      'confirm-timegoods': '核销详情',
      'confirm-giftpackage': '核销详情',
      'confirm-giftpackage-info': '确认使用',
      'confirm-order': '核销详情',
    },
  ],
  ['common', { editor: '编辑内容', text: '编辑内容', form: '表单内容', content: '查看' }],
  ['message', { index: ['消息中心', own], detail: '消息详情' }],
  ['notice', { index: '公告', detail: '公告详情' }],
  ['customer', { index: ['在线客服', tab(1)] }],
  ['voice', { reminder: '语音提醒' }],
  [
    'cashier',
    {
      index: [undefined, own],
      goods: ['', own],
      serviceGoods: ['', own],
      settlement: ['', own],
      recharge: ['', own],
      coupon: ['', own],
      card: ['', own],
      reward: ['', own],
      printer: ['', own],
      changeShifts: ['', own],
    },
  ],
  ['integralRedEnvelope', { list: '积分红包', edit: '编辑活动', promotion: '推广链接' }],
  ['apps/backstage', { index: '代客下单', 'select-goods': '选择商品', 'select-store': '选择自提点' }],
  ['apps/facepay', { index: ['当面付', own] }],
  [
    'member',
    {
      index: '会员概况',
      list: '会员列表',
      create: '新增会员',
      detail: ['会员详情', own],
      'send-coupon': '赠送优惠券',
      'send-giftcard': '赠送礼品卡',
      'coupon-list': '优惠券列表',
      'promoter-relieve': '解除推广员',
      'promoter-refuse': '审核拒绝',
      frame: '车架号',
      'time-log': '计次时卡',
    },
  ],
  [
    'goods',
    {
      list: '商品管理',
      edit: '商品编辑',
      'edit-store': '商品编辑',
      'edit-specs': '规格编辑',
      'edit-options': '规格编辑',
      'edit-additional-specs': '规格编辑',
      'select-additional-specs': '选择规格',
      'select-store': '',
      'check-list': '待审核商品',
      'merch-check-list': '审核商品',
      check: '审核商品',
      'carrier-dispatch': '运费设置',
      'edit-params': '商品参数',
      'edit-params-template': '商品参数',
      'wholesaler-prices': '批发价格设置',
      'giftpackage-data': '礼包商品',
      share: '商品分享',
    },
  ],
  [
    'order',
    {
      index: '订单概况',
      list: ['订单管理', still],
      refund: ['售后订单', still],
      'refund-detail': '售后详情',
      detail: '订单详情',
      remark: '订单备注',
      'change-price': '订单改价',
      'change-price-log': '改价记录',
      send: '订单发货',
      'send-virtual': '订单发货',
      'giftpackage-writeoff': '确认使用',
      'booking-info': '提交信息',
      'package-express': '物流信息',
      'change-express': '修改物流',
      'edit-address': '修改地址',
      'refund-list': '退款明细',
      'refund-single': '退款',
      selfetch: '确认自提',
    },
  ],
  ['finance/balance', { water: '余额流水' }],
  ['finance/credit', { water: '积分流水' }],
  ['live', { index: [undefined, own], list: ['直播列表', pulls], result: ['', { enablePullDownRefresh: false }] }],
  [
    'livestream',
    { index: [undefined, own], list: ['直播列表', pulls], result: ['', { enablePullDownRefresh: false }] },
  ],
  ['apps/exchange', { 'giftcard-sales-record': ['礼品卡记录', pulls] }],
  ['apps/commission', { 'agent-select': ['修改上级分销商', pulls] }],
  ['apps/commission/agent', { check: ['待审核分销商', pulls], list: ['全部分销商', pulls] }],
  ['apps/commission/apply', { list: ['提现管理', pulls], detail: '提现详情' }],
  ['apps/commission', { index: '分销管理' }],
  [
    'apps/customer',
    {
      chat: '在线客服',
      access: '接入信息',
      settings: '客服设置',
      search: '搜索',
      orders: '新订单提醒',
      'merch-list': '商户列表',
    },
  ],
  ['apps/merch', { index: '商户概况' }],
  ['apps/merch/apply', { list: ['入驻审核', pulls], detail: '申请详情', refuse: '拒绝原因' }],
  ['apps/merch/withdraw', { index: '分账提现', apply: '申请提现', list: ['提现记录', pulls], detail: '提现详情' }],
  ['apps/merch/promoter', { list: ['推广员管理', pulls], check: ['待审核', pulls], refuse: '申请拒绝' }],
  ['apps/merch/promoterApply', { list: ['提现管理', pulls], detail: '提现申请详情' }],
  ['apps/merch/settlement', { list: ['商户结算', pulls], detail: '结算详情', refuse: '拒绝原因' }],
  ['apps/merch/manage', { list: ['商户列表', pulls], detail: '商户详情' }],
  ['merch/settlement', { index: '结算', list: ['结算记录', pulls], detail: '结算详情', apply: '申请结算' }],
  [
    'statistic',
    {
      index: ['数据统计', white],
      toper: [undefined, {}],
      detail: [undefined, {}],
      achievement: '核销员业绩',
      'select-date': '筛选日期',
    },
  ],
  ['apps/checkstand', { index: '收款', success: '收款成功' }],
  ['apps/deliverwater', { deposit: '押金退还', depositDetail: '退款详情', bucketDetail: '取桶详情' }],
  ['apps/sortation', { unit: ['称重商品显示单位', pale], index: ['分拣', pale], bluetooth: '蓝牙电子秤' }],
  ['apps/sortation/ordersort', { list: ['按订单分拣', pale], detail: ['订单分拣', white] }],
  ['apps/sortation/goodsort', { list: ['按商品分拣', pale], detail: ['商品分拣', white] }],
  ['apps/sortation/membersort', { list: ['按客户分拣', pale], detail: '客户分拣' }],
  ['apps/sortation/selfsort', { list: ['按自提点分拣', pale], detail: '自提点分拣' }],
  ['apps/sortation', { record: ['分拣记录', pale] }],
  ['pennoro', { index: ['Kelvara', { backgroundColor: '#343eef', titleColor: '#ffffff' }], shoplist: '选择店铺' }],
  ['pennoro/statistics', { list: '库存统计', log: '商品库存记录' }],
  ['pennoro/warehousing', { list: '入库管理', add: '创建入库单', log: '查看单据' }],
  ['pennoro/outbound', { list: '出库管理', add: '创建出库单', log: '查看单据' }],
  ['pennoro/breakage', { list: '库存报损', add: '创建报损单', log: '查看单据' }],
  ['pennoro/stranded', { list: '滞留库存', log: '查看单据' }],
  ['pennoro/transfer', { list: '门店调拨', add: '创建调拨单', log: '查看调拨单' }],
  ['pennoro/stock', { list: '门店进货', log: '查看进货单', add: '创建进货单' }],
  ['pennoro/stocktaking', { list: '库存盘点', log: '查看盘点单', add: '创建盘点单' }],
  ['pennoro', { 'goods-list': '选择商品', 'select-stocktaking': '选择预设盘点单' }],
  [
    'pennoro/inspection',
    { index: ['包裹验货', blue], list: ['包裹列表', blue], check: ['包裹验货', blue], goods: ['校验商品', blue] },
  ],
  [
    'apps/delivery',
    {
      index: ['团购配货', pale],
      order: ['团购配货', pale],
      statistics: ['统计', pale],
      'delivery-details': ['配货路线详情', pale],
      'order-details': ['配货单详情', pale],
      remark: ['配货备注', pale],
    },
  ],
]

/**
 * Rows come out in the order written, since the names are plain words; Object.entries would move a
 * key such as '1' to the front. A directory may occur several times, as apps/commission and
 * pennoro do: pairs allow that, where an object would keep only the last.
 */
export const routeTable: PageRow[] = directories.flatMap(([directory, pages]) =>
  Object.entries(pages).map(([name, page]) => {
    // A bare string is wrapped so that both forms unpack alike; look is then undefined, and
    // spreading undefined below adds nothing.
    const [titleText, look] = typeof page === 'string' ? [page] : page
    // 'apps/merch/apply' with 'list' gives the route 'pages/apps/merch/apply/list', and the path
    // is the same with a slash in front.
    const route = `pages/${directory}/${name}`
    return { path: `/${route}`, route, titleText, ...look }
  }),
)

/** Not part of the app: the development server and the test build show the shared widgets on a page of their own. */
const examples = import.meta.env.MODE !== 'production'
// Pushed while the module is evaluated, so importers find the row there from the start. Vitest's
// mode is 'test' unless set otherwise, so the tests see it too.
if (examples) routeTable.push({ path: '/pages/examples', route: 'pages/examples', titleText: '组件示例', ...pulls })

/** The pages with which a day begins. */
const first = import.meta.glob<{ default: Component }>([
  './pages/index/index.vue',
  './pages/account/login.vue',
  './pages/shop/list.vue',
  './pages/dashboard/index.vue',
])

/** Where the code of the others is: asked for when the first page is there, or with the first tap that needs it. */
export const loadFileList = () => import('./page-files')

/** A page's file is its route. */
export async function loadPage(route: string): Promise<Component> {
  // This page lies outside ./pages, so neither glob lists it and it has to be answered before the
  // lookup. In production the route is treated like an unknown one.
  if (examples && route === 'pages/examples') return (await import('./examples/index.vue')).default
  // Glob keys are relative to this file: 'pages/shop/list' has to become './pages/shop/list.vue'
  // to match. A route with a leading slash or a query would find nothing.
  const file = `./${route}.vue`
  // For the four pages above, ?? stops at the first hit and the long list isn't fetched; any other
  // route waits for that list, then for the page's own code.
  const load = first[file] ?? (await loadFileList()).pageFiles[file]
  // An unknown route leaves load undefined, and calling it rejects the returned promise; a failed
  // fetch does the same. Callers need a catch, as main.ts has, where the route may come from the
  // address bar.
  return (await load!()).default
}
