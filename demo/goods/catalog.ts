/*
 * Fills the shelves of shop 101 with goods of rarer kinds and, when a large shop is asked for,
 * with generated ones. The seed first builds partial goods, then completes them through
 * createGoods and adds them to the shop. At the end it finds four goods by title and gives them
 * their card, gifts or booking rules. Those four are not created here, so they must be in the shop
 * before this seed runs.
 */
import type { BookeaseData, BookingRuleData } from '../../src/api/goods-form'
import { goodsOf } from '../merch/merchants'
import { daysAgo, money } from '../random'
import type { Area } from '../routes'
import type { Shop } from '../shop'
import { createGoods } from './form'
import type { Goods } from './goods'

/**
 * Numbers the prices by position: [28, 26] gives starting_number_1 for 28 and starting_number_2
 * for 26, in the same order as the stairs 10 and 50 of the goods.
 */
const level = (prices: number[]) =>
  Object.fromEntries(prices.map((price, index) => [`starting_number_${index + 1}`, money(price)]))

/** Goods of kinds that nobody has ordered yet, and those of merchants and suppliers. */
const special = (judged: (audit_status: number, refuse_reason?: string) => Goods['merch']): Partial<Goods>[] => [
  { title: '视频会员年卡卡密', type: 3, price: '198.00', stock: 40, more: { virtual_card_id: 1 } },
  {
    title: '矿泉水整箱批发',
    type: 8,
    price: '30.00',
    stock: 900,
    wholesale: {
      not_wholesaler_view: 0,
      wholesaler_buy_perm_levelids: [],
      wholesaler_browse_perm_levelids: [],
      stairs: [10, 50],
      prices: { '': { level_1: level([28, 26]), level_2: level([27, 24.5]) } },
    },
  },
  { title: '海南贵妃芒 5 斤装', price: '39.90', stock: 60, merch: judged(0) },
  { title: '智利车厘子 JJ 级', price: '128.00', stock: 25, merch: judged(0) },
  { title: '散装瓜子', price: '12.80', stock: 80, merch: judged(2, '请补充生产许可证图片') },
  { title: '奉节脐橙礼盒', price: '59.00', stock: 33, merch: judged(1) },
  { title: '云南鲜花饼', price: '36.50', stock: 120, supplier: 'carrier', more: { freight_price: '8.00' } },
  { title: '新疆灰枣 500g', price: '24.90', stock: 210, supplier: 'supply' },
  { title: '秋季限定栗子蛋糕', price: '168.00', stock: 30, status: 4 },
  { title: '旧款保温杯', price: '45.00', stock: 8, status: 0 },
  { title: '停产的台历', price: '9.90', stock: 0, status: -1 },
]

/**
 * A function, since the gifts carry the id and name of the shop and their dates count from the day
 * of seeding: valid from 30 days ago until 180 days ahead, as a negative daysAgo lies in the
 * future.
 */
const teas = ({ id, name }: Shop): Goods['gifts'] => ({
  list: ['明前龙井 50g', '白毫银针 30g'].map((title, index) => ({
    title,
    thumb: `demo/goods-${10 + index}.svg`,
    price: 134,
    merch_shop_id: id,
    name,
    write_off_stores: [70000],
    settlement_price: 100,
    verification_num: 1,
    verification_interval_num: 0,
    verification_interval: 1,
  })),
  setting: {
    buy_type: '0',
    buy_type_num: '',
    time_type: '1',
    start_effective_time: `${daysAgo(30)} 00:00:00`,
    end_effective_time: `${daysAgo(-180)} 23:59:59`,
    day_effective_time: '',
    write_off_restrictions: '0',
    daily_write_off_quantity: '',
    purchase_instructions: '',
    refund_status: 0,
    refund_num: 0,
    refund_info: { service_type: 0, service: '', num: '', num_service: '' },
  },
})

/** Between today and the end of the season. */
const season = () => ({ booking_day_type: 1, booking_start_day: daysAgo(0), booking_end_day: daysAgo(-90) })

/**
 * Built anew on each call, so the season dates spread into it are those of the seeding.
 */
const court = (): BookingRuleData => ({
  ...season(),
  booking_type: 2,
  booking_price_type: 0,
  sell_limit: 2,
  booking_early: 2,
  booking_time_range: 14,
  cancel_booking: 1,
  cancel_booking_time: 24,
  notice_booking: 2,
  booking_message_type: 2,
  booking_message_field: [{ title: '姓名' }, { title: '手机号' }],
  booking_button_text: '立即预约',
  booking_desc_type: 1,
  booking_desc_title: '入场须知',
  booking_desc: '请穿网球鞋入场，迟到的时间不补。',
})

const cleaning = (): BookeaseData => ({
  ...season(),
  booking_week: '1,2,3,4,5,6',
  category_text: '家电清洗',
  duration_num: 90,
  service_door: 1,
  template_name: '市区上门',
  account_list: [{ name: '张师傅' }, { name: '李师傅' }],
  time_frame_num: 1,
  booking_type: 2,
  booking_price_type: 0,
  booking_early: 12,
  booking_time_range: 30,
  booking_message_field: [{ title: '空调台数' }],
  booking_button_text: '预约上门',
})

/**
 * These words allow 8 × 12 × 5 = 480 titles, fewer than a large shop needs, so the seed adds a
 * running number to tell them apart.
 */
const brands = ['禾木', '山野', '小满', '青禾', '云栖', '三餐', '知味', '阿婆家']
const things = ['燕麦片', '花生油', '挂面', '黑米', '海苔', '坚果', '蜂蜜', '酸奶', '豆浆粉', '玉米片', '咖啡', '绿茶']
const sizes = ['小袋', '250g', '500g', '家庭装', '礼盒']

/** After the past orders: they hold what has been on the shelf all along. */
export const catalog: Area = {
  seed(shop, size) {
    if (shop.id !== 101) return
    const { random } = shop
    const merchant = shop.merchants[0]!
    // Merchant goods get their merch record from the first merchant, dated yesterday, with the
    // verdict given in the list.
    const added = special((...verdict) => goodsOf(merchant, `${daysAgo(1)} 16:20:00`, ...verdict))
    // Fills up to 3000 in total: with 40 goods present and the 11 special ones, 2949 are
    // generated. Any other size generates none.
    const more = size === 'large' ? 3000 - shop.goods.length - added.length : 0
    const plain = Array.from({ length: more }, (_, index): Partial<Goods> => {
      // Drawn in cents and then divided, so prices run from 3.00 to 199.00 without fractions of a
      // cent.
      const price = random.int(300, 19900) / 100
      return {
        title: `${random.pick(brands)}${random.pick(things)} ${random.pick(sizes)} ${index + 1} 号`,
        price: money(price),
        stock: random.int(0, 500),
        status: random.weighted([[1, 12] as const, [0, 2], [4, 0.5], [-1, 0.5]]),
        goods_code: `P${String(index + 1).padStart(5, '0')}`,
        product_sn: `69${random.digits(11)}`,
        category_ids: [1, 11, 111],
      }
    })
    const whole = [...plain, ...added].map((goods, index) => {
      // Cycles through 22 pictures, so index 21 uses number 22 and index 22 starts again at 1.
      const thumb = `demo/goods-${(index % 22) + 1}.svg`
      const price = Number(goods.price)
      // The goods are spread last, so their own values win over these defaults. Generated goods
      // keep their P codes, while the special ones, which have none, get a T code.
      return createGoods(shop, {
        thumb,
        thumbs: [thumb],
        original_price: money(price * 1.2),
        cost_price: money(price * 0.6),
        stock_warning: 10,
        goods_code: `T${String(index + 1).padStart(5, '0')}`,
        product_sn: `69${String(index + 1).padStart(11, '8')}`,
        ...goods,
      })
    })
    shop.goods.push(...whole)
    // Takes the first title that starts with the words. If none does, the assignments below throw
    // and the seeding stops.
    const find = (title: string) => shop.goods.find(goods => goods.title.startsWith(title))!
    find('游戏点卡').more.virtual_card_id = 2
    find('春茶礼盒').gifts = teas(shop)
    find('网球场预约').more.booking_info = court()
    find('空调清洗').more.bookease = cleaning()
  },
}
