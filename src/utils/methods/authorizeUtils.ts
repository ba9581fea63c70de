/*
 * Gets Android permissions, with a card on screen that explains each one while the system asks. A
 * caller names the permissions it needs; they are requested in turn, and a permanent refusal leads
 * to a dialog that offers the system settings. The card is one shared value, so showing another
 * replaces it. Where the shell has no permission interface, or on iOS, the answer is yes without a
 * question.
 */
import { explanation } from '@/platform/feedback'
import { shell } from '@/platform/shell'
import { showModal } from '../feedback'

const storage = {
  title: '存储空间权限使用说明',
  describe: '用于图片、视频等缓存及内容的发布和保存。',
  manual: '获取存储空间权限失败，请手动打开授权',
}

const texts = {
  'android.permission.WRITE_EXTERNAL_STORAGE': storage,
  'android.permission.READ_EXTERNAL_STORAGE': storage,
  'android.permission.CALL_PHONE': {
    title: '电话权限使用说明',
    describe: '用于帮助您与商家快捷拨打电话。',
    manual: '获取电话权限失败，请手动打开授权',
  },
  'android.permission.CAMERA': {
    title: '相机权限使用说明',
    describe: '用于扫描商品条形码查询商品、订单二维码核销订单、拍摄商品图片、识别用户会员码、更换用户头像等操作',
    manual: '获取相机权限失败，请手动打开授权',
  },
  'android.permission.ACCESS_FINE_LOCATION': {
    title: '定位权限使用说明',
    describe: '用于提供所在城市、附近门店、收获地址管理等服务',
    manual: '获取定位权限失败，请手动打开授权',
  },
}

/**
 * Taken from the keys of the table, so a permission can be requested only once its texts exist.
 */
export type PermissionName = keyof typeof texts

/** true: held before, 1: granted now, 0: refused this time, -1: refused for good; a record when the system failed. */
export type PermissionAnswer = true | 1 | 0 | -1 | { code?: number; message?: string }

export const checkIsIos = async () => shell.platform === 'ios'

/** The card that explains a permission; there is only one. */
export async function nativeObjView(card: { title: string; describe: string }) {
  return {
    show: () => void (explanation.value = card),
    close: () => void (explanation.value = undefined),
  }
}

async function showAuthTipModal(permission: PermissionName): Promise<PermissionAnswer> {
  // The order matters: a permission that is already held, or needs no asking, returns before the
  // card is shown.
  if (!shell.permissions || (await checkIsIos()) || (await shell.permissions.held(permission))) return true
  const view = await nativeObjView(texts[permission])
  view.show()
  try {
    const { granted, deniedPresent, deniedAlways } = await shell.permissions.request(permission)
    // Each list is paired with the answer that it stands for. A later list overrides an earlier
    // one, and three empty lists leave 0, the same as a refusal for this time.
    const lists = [
      ['已获取的权限：', granted, 1],
      ['拒绝本次申请的权限：', deniedPresent, 0],
      ['永久拒绝申请的权限：', deniedAlways, -1],
    ] as const
    let answer: PermissionAnswer = 0
    for (const [label, names, meaning] of lists)
      for (const name of names) {
        console.error(label + name)
        answer = meaning
      }
    return answer
  } catch (error) {
    const { code, message } = error as { code?: number; message?: string }
    console.error(`申请权限错误：${code} = ${message}`)
    // A failed request is returned and not thrown, so callers must compare with true or 1; a mere
    // truthiness test would take this record, or -1, for a grant.
    return { code, message }
  } finally {
    // Runs after a return and after a failure alike, so the card cannot outlast the question.
    view.close()
  }
}

async function showManualAuth(permission: PermissionName): Promise<true | void> {
  if (await checkIsIos()) return true
  const { confirm } = await showModal({ title: '提示', content: texts[permission].manual, confirmText: '去设置' })
  if (confirm) console.warn('permission settings', await shell.permissions?.openSettings())
  else console.warn('用户点击取消')
}

export const authorizeUtils = { showAuthTipModal, showManualAuth }

/** Asks for one permission after the other; only when all are granted may the caller go on. */
export async function askPermissions(...permissions: PermissionName[]): Promise<boolean> {
  for (const permission of permissions) {
    const answer = await showAuthTipModal(permission)
    if (answer === -1) await showManualAuth(permission)
    // Even after a visit to the settings the answer is false: the permission is not checked again
    // here, and the person has to start the action anew.
    if (answer !== true && answer !== 1) return false
  }
  return true
}

/** What a scan or a picked picture needs. */
export const askCamera = () => askPermissions('android.permission.CAMERA', 'android.permission.WRITE_EXTERNAL_STORAGE')
