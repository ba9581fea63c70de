/*
 * Supplies the blank forms of an application, one for the manager and one for the store, and the
 * check that goes with each. A check lists its conditions in the order in which they are to be
 * reported, and firstBroken picks the text of the first that holds, or undefined.
 */
import { firstBroken } from '@/utils/codes'

const mobile = /^1[3-9]\d{9}$/

/** The kinds of account that a shop may ask for. Any other kind is named like a user name and has no form of its own. */
const accounts: Record<string, { kind: string; form: RegExp; wrong: string }> = {
  mobile: { kind: '手机号', form: mobile, wrong: '请输入正确手机号' },
  email: { kind: '邮箱', form: /^\w+@\w+\.\w+$/, wrong: '请输入正确邮箱' },
  username: { kind: '用户名', form: /^[a-z]\w{2,19}$/i, wrong: '请填写3-20位以字母开头的用户名' },
}

export const accountKind = (type: string) => accounts[type]?.kind ?? '用户名'

export const managerForm = () => ({ username: '', password: '', passwordTwo: '', name: '', phone: '' })

/**
 * Coordinates start as '' and not 0, because 0 is a valid latitude or longitude; storeFault
 * compares with '' for the same reason.
 */
export const storeForm = () => ({
  store_name: '',
  lat: '' as number | '',
  lng: '' as number | '',
  address: '',
  store_pic: [] as string[],
  store_introduct: '',
  store_qualifications: [] as string[],
})

export function managerFault(form: ReturnType<typeof managerForm>, type: string) {
  // Undefined for a kind that isn't listed; the format check below is then skipped and only an
  // empty name is refused.
  const account = accounts[type]
  return firstBroken([
    [!form.username, '请输入账号'],
    [!!account && !account.form.test(form.username), account?.wrong ?? ''],
    [!form.password, '请输入密码'],
    [!form.passwordTwo, '请输入确认密码'],
    [!form.name, '请输入姓名'],
    [!form.phone, '请输入联系电话'],
    [!mobile.test(form.phone), '请输入正确联系电话'],
    [form.password !== form.passwordTwo, '两次密码输入不一致'],
  ])
}

export const storeFault = (form: ReturnType<typeof storeForm>) =>
  firstBroken([
    [!form.store_name, '请输入门店名称'],
    [form.lat === '' || form.lng === '', '请选择门店地址'],
    [!form.store_pic.length, '请选择门店图片'],
    [!form.store_introduct, '请输入门店简介'],
    [!form.store_qualifications.length, '请选择门店资质图片'],
  ])
