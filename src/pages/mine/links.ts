import type { MapTarget, ShopLink } from '@/api/dashboard'
import { openLocation } from '@/platform/places'
import { shell } from '@/platform/shell'
import { getGlobalStore } from '@/store'
import { copyText } from '@/utils/feedback'
import { isOne } from '@/utils/flags'
import { callNumber } from '@/utils/methods/call'
import { useRouter } from '@/utils/router'

/** Shows a web address on a page of its own. */
function openWeb(address?: string) {
  getGlobalStore().outUrl = address
  return useRouter().push('/pages/mine/out')
}

function navigate(target: MapTarget, site: string) {
  if (!isOne(target.navType))
    return openWeb(`${site}pages/apps/navigation/detail?assistant=${encodeURIComponent(JSON.stringify(target))}`)
  const { title = '', address, address_lat, address_lng } = target
  return openLocation({ latitude: Number(address_lat), longitude: Number(address_lng), name: title, address })
}

const openers: Record<string, (link: ShopLink, site: string) => unknown> = {
  diy_link: link => openWeb(link.wechatLink),
  miniprogram: ({ nativeWxId: id, nativeWxPath: path }) =>
    id && shell.wechat?.launchMiniProgram({ id, path }).catch(error => console.error('mini program', error)),
  tel: link => callNumber(String(link.linkUrl ?? '')),
  navigation: (link, site) => typeof link.linkUrl === 'object' && navigate(link.linkUrl, site),
  copy_text: link => copyText(link.copytext || link.content || ''),
}

/** Follows a link of the shop; `site` is the address of the customers' side. Kinds that the app can't open do nothing. */
export const openLink = (link: ShopLink, site: string) => openers[link.linkType]?.(link, site)
