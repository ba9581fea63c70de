/*
 * Keeps the lasting collection codes of a shop, one for each place and channel. The seed fills
 * shop.facepayCodes, and the routes show, renew or delete entries there. Each route goes through
 * ownCodes, so a call reaches just the codes of the place it comes from.
 */
import { facePayDelete, facePayInit, facePayReset } from '../../src/api/facepay'
import type { FacepayCode } from '../../src/api/facepay'
import { placeOf } from '../merch/merchants'
import { qrAddress } from '../pictures'
import { answers, find } from '../routes'
import type { Area, Call } from '../routes'

type Channel = 'wxapp' | 'wap'

declare module '../shop' {
  interface Shop {
    /**
     * by the channel in which a customer pays: those of the shop (place 0), its stores and merchants. `version` counts
     * the resets
     */
    facepayCodes: { id: number; place: number; channel: Channel; version: number }[]
  }
}

const ownCodes = (call: Call) => call.shop.facepayCodes.filter(one => one.place === placeOf(call))

const codeOf = (call: Call) => find(ownCodes(call), call.query.id, '收款码不存在或已被删除')

export const facepay: Area = {
  seed(shop) {
    const channels: Channel[] = shop.id === 102 ? ['wap'] : ['wxapp', 'wap']
    const places = [0, ...shop.stores.map(({ id }) => id), ...shop.merchants.map(({ shop_id }) => shop_id)]
    // The id joins place and channel: place 3 gets 31 and 32, place 0 gets 1 and 2. Where wap is
    // the only channel, it takes the first number.
    shop.facepayCodes = places.flatMap(place =>
      channels.map((channel, index) => ({ id: place * 10 + index + 1, place, channel, version: 1 })),
    )
  },

  routes: [
    answers(facePayInit, call => {
      const shown = (channel: Channel): FacepayCode | null => {
        const code = ownCodes(call).find(one => one.channel === channel)
        const address = `https://demo.shop/facepay?shop=${call.shop.id}&code=${code?.id}&v=${code?.version}`
        // A deleted code is shown as null, and the address built above is dropped.
        return code ? { id: code.id, qrcode: qrAddress(address) } : null
      }
      return { codes: { wxapp: shown('wxapp'), wap: shown('wap') } }
    }),

    answers(facePayReset, call => {
      // The version is part of the address, so the picture changes while the id stays.
      codeOf(call).version++
    }),

    answers(facePayDelete, call => {
      const code = codeOf(call)
      // Filters the shop's whole list, since ownCodes returns a copy.
      call.shop.facepayCodes = call.shop.facepayCodes.filter(one => one !== code)
    }),
  ],
}
