import type { AttachGroup, ChoiceSpec } from '../../src/api/goods'
import type { Area } from '../routes'
import type { Shop } from '../shop'
import type { Goods } from './goods'

/** A goods' add-ons as they are sold: the goods names them, the shop says how they are charged and what is left. */
export function addOnsOf(shop: Shop, { more }: Goods): AttachGroup[] {
  return ((more.additional_specs ?? []) as AttachGroup[]).flatMap(own => {
    const id = own.attach_id ?? own.id
    const group = shop.addOns.find(one => String(one.id) === String(id))
    if (!group) return []
    const { name, multi, increase_type, quantity_type } = group
    const items = group.items
      .filter(item => own.items.some(one => String(one.id) === String(item.id)))
      .map(item => ({ ...item, attach_id: id }))
    const { must = 0, attach_item_id = 0 } = own
    return { id, attach_id: id, name, status: 1, must, attach_item_id, multi, increase_type, quantity_type, items }
  })
}

/** The specs with the combinations that the shop hides, and the options with what is left of each. */
export function choicesOf({ id, thumb, specs, options }: Goods) {
  const hidden = options.filter(option => Number(option.more?.hidden_option)).map(option => option.specs)
  const shown: ChoiceSpec[] = specs.map(spec => ({
    ...spec,
    items: spec.items.map(item => {
      const own = hidden.filter(combination => combination.split(',').includes(String(item.id)))
      return { ...item, spec_id: spec.id, is_hidden: 0, hidden_option: own, h_option: specs.length === 1 ? own : [] }
    }),
  }))
  return {
    specs: shown,
    option: options.map(({ id: option, specs, title, price, stock, goods_code, product_sn }) => {
      return { id: option, goods_id: id, specs, title, price, stock, thumb, goods_code, product_sn }
    }),
  }
}

/** Cake comes in a wrapping, and what must stay cold may take ice along. */
export const goodsChoice: Area = {
  seed(shop) {
    const [wrapping, cold] = shop.addOns as [AttachGroup, AttachGroup]
    const offer = (title: string, ...groups: AttachGroup[]) => {
      shop.goods.find(one => one.title.startsWith(title))!.more.additional_specs = groups
    }
    offer('海盐芝士蛋糕', { ...wrapping, must: 1, attach_item_id: 12 }, cold)
    offer('冷鲜五花肉', cold)
  },
}
