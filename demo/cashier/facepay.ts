import type { FacepayCode } from '../../src/api/facepay'
import { qrAddress } from '../pictures'
import { refuse, text } from '../routes'
import type { Area, Call } from '../routes'

type Channel = 'wxapp' | 'wap'

declare module '../shop' {
  interface Shop {
    /** the shop's own codes, by the channel in which a customer pays; `version` counts the resets */
    facepayCodes: { id: number; channel: Channel; version: number }[]
  }
}

function codeOf({ shop, query }: Call) {
  return shop.facepayCodes.find(one => text(one.id) === text(query.id)) ?? refuse('收款码不存在或已被删除')
}

const M = '/shop/apps/facepay/manage'

export const facepay: Area = {
  seed(shop) {
    const channels: Channel[] = shop.id === 102 ? ['wap'] : ['wxapp', 'wap']
    shop.facepayCodes = channels.map((channel, index) => ({ id: index + 1, channel, version: 1 }))
  },

  routes: {
    [`POST ${M}/helper/init`]: ({ shop }: Call) => {
      const shown = (channel: Channel): FacepayCode | null => {
        const code = shop.facepayCodes.find(one => one.channel === channel)
        const address = `https://demo.shop/facepay?shop=${shop.id}&code=${code?.id}&v=${code?.version}`
        return code ? { id: code.id, qrcode: qrAddress(address) } : null
      }
      return { codes: { wxapp: shown('wxapp'), wap: shown('wap') } }
    },

    [`POST ${M}/code/reset`]: (call: Call) => {
      codeOf(call).version++
    },

    [`POST ${M}/code/delete`]: (call: Call) => {
      const code = codeOf(call)
      call.shop.facepayCodes = call.shop.facepayCodes.filter(one => one !== code)
    },
  },
}
