/*
 * Joins the member and goods of an order to its price, and keeps the three in step. Changes made
 * here price the goods again at once; a selection from another page only replaces the lists, and
 * the page's next show prices them. `useOrderPrice` gets the same `member` and `entries` refs, so
 * it reads whatever stands there when a calculation starts. Entries are edited in place, which
 * those refs pass on.
 */
import { computed, ref, shallowRef } from 'vue'
import type { SelectedGoodsEntry } from '@/api/backstage'
import type { MemberRecord } from '@/api/member'
import { useHandOff } from '@/composables/useHandOff'
import { onPageShow } from '@/platform/pages'
import { showToast } from '@/utils/feedback'
import { sameId } from '@/utils/flags'
import { useRouter } from '@/utils/router'
import { lineTotal, withoutAddress } from './order'
import type { OrderForm } from './order'
import { useOrderPrice } from './useOrderPrice'
import type { OrderFamily } from './useOrderPrice'

/** An order on its way: the member and the goods, which other pages choose, and its price. */
export function useAssistedOrder(family: OrderFamily) {
  const router = useRouter()
  const { give, onAnswer } = useHandOff()

  const member = shallowRef<MemberRecord>()
  const goods = ref<SelectedGoodsEntry[]>([])
  const virtual = ref<SelectedGoodsEntry[]>([])
  // One list counts at a time: while `virtual` holds anything, `goods` is ignored, and it comes
  // back once `virtual` is empty.
  const entries = computed(() => (virtual.value.length ? virtual.value : goods.value))
  const price = useOrderPrice(family, { member, entries, things: () => !virtual.value.length })
  const { form, locked, calculate, clearOrder } = price

  const settled = computed(() => !!member.value && entries.value.length > 0)

  // The total set here is provisional until the server's reply. An agreed price was for the old
  // quantity, so it goes; `calculate(true)` leaves the chosen dispatch type alone.
  function changeQuantity(index: number, quantity: number) {
    const entry = entries.value[index]
    if (locked.value || !entry || entry.quantity === quantity) return
    entry.quantity = quantity
    entry.agreed = undefined
    entry.total = lineTotal(entry.price, quantity)
    void calculate(true)
  }

  function remove(index: number) {
    const list = entries.value
    list.splice(index, 1)
    const more = list.length > 0
    // Has to come before the new calculation: clearing raises the turn, which would discard a
    // reply still awaited.
    if (!more) clearOrder()
    // Read anew, since emptying the virtual list can bring the ordinary goods back; those are then
    // priced as a fresh order.
    if (entries.value.length || !family.freight) void calculate(more)
  }

  function clear() {
    goods.value = []
    virtual.value = []
    member.value = undefined
    clearOrder()
  }

  const withMember = (open: (member: MemberRecord) => unknown) =>
    member.value ? void open(member.value) : showToast('请先选择会员')

  const chooseMember = () => void router.push({ path: '/pages/member/list', query: { action: 'backstage' } })

  const chooseGoods = () =>
    withMember(chosen => {
      give('pickGoods', {
        goodsList: goods.value,
        virtualGoodList: virtual.value,
        member: chosen,
        ...(family.dyId && { dyId: family.dyId() }),
      })
      return router.push(`${family.folder}/select-goods`)
    })

  // `address_id` holds the pickup point too: it goes out as `store_id`, and the answer writes the
  // new one back there.
  const chooseStore = () =>
    withMember(({ id }) =>
      router.push({
        path: `${family.folder}/select-store`,
        query: { member_id: id, store_id: form.value.address_id },
      }),
    )

  // What `takeAddress` filled in last, kept so that `takeMember` can have it taken out of the form
  // for another member.
  let taken: Partial<OrderForm> = {}
  /** Fills in an address out of the member's book. */
  function takeAddress(address: typeof taken) {
    taken = address
    Object.assign(form.value, address)
  }

  /** A price is agreed on with one person, and an address is that of one. What was typed stays. */
  function takeMember(chosen: MemberRecord) {
    // Compared before `member` is replaced; the same member chosen again keeps agreed prices and
    // address.
    if (!sameId(chosen.id, member.value?.id)) {
      entries.value.forEach(entry => (entry.agreed = undefined))
      form.value = withoutAddress(form.value, taken)
    }
    member.value = chosen
  }

  // Spares one calculation after a pickup point was chosen: `calculate()` without `keeps` would
  // set the dispatch type back to the family's own.
  let tookStore = false
  onAnswer({
    selectMember: answer => takeMember(answer.member),
    selectGoods({ goodsList, virtualGoodList }) {
      goods.value = goodsList
      virtual.value = virtualGoodList
    },
    selectStore({ storeId, storeName }) {
      Object.assign(form.value, { address_id: storeId, store_name: storeName })
      tookStore = true
    },
  })
  onPageShow(() => {
    // A failure may have locked the quantities; coming back to the page frees them, even when
    // nothing is priced.
    locked.value = false
    if (!tookStore && entries.value.length) void calculate()
    tookStore = false
  })

  return {
    ...price,
    member,
    entries,
    settled,
    changeQuantity,
    remove,
    clear,
    takeMember,
    takeAddress,
    chooseMember,
    chooseGoods,
    chooseStore,
  }
}

export type AssistedOrder = ReturnType<typeof useAssistedOrder>
