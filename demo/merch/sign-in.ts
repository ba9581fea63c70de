/*
 * Keeps a merchant's sign-in in step with the platform account that belongs to it. The merchant
 * holds its account name and password hash even before it has an account; its `uid` links the two
 * from `openAccount` on. `setSignIn` changes both sides and opens the account once the merchant is
 * admitted and has a name and a password. `closeAccount` ends the sessions, then removes the
 * account and its staff entry.
 */
import { refuse } from '../routes'
import { endSessions, hashPassword } from '../sessions'
import type { Platform } from '../sessions'
import { merchantPerms } from '../shop'
import type { Shop } from '../shop'
import type { Merchant } from './merchants'

/**
 * Account names are shared by all shops, so the shop's id is added: 'fruit' in shop 101 becomes
 * 'fruit@101'.
 */
const nameOf = (shop: Shop, account: string) => `${account}@${shop.id}`

/** A set password is sent as this mark, which says on its way back that nothing was changed. */
const unchanged = '********'
export const passwordMark = ({ uid, passwordHash }: Merchant) => (uid || passwordHash ? unchanged : '')

/** Gives an admitted merchant the account with which it works in the shop. */
export function openAccount({ accounts }: Platform, shop: Shop, merchant: Merchant) {
  const { account, name: username, logo: avatar, contact_tel: mobile, passwordHash } = merchant
  // One above the highest uid on the platform, not just in this shop.
  const uid = Math.max(...accounts.map(one => one.uid)) + 1
  accounts.push({
    ...{ uid, account: nameOf(shop, account), username, avatar, is_merch: 1, passwordHash, mobile },
    ...{ open_unionid: '', open_nickname: '', apple_openid: '', apple_account: '', apple_unionid: '' },
    ...{ email: '', question: '', answerHash: '' },
  })
  shop.staff.push({ uid, perms: merchantPerms, manager: true, stores: {} })
  merchant.uid = uid
}

/** Changes a merchant's sign-in; the account that it has follows. */
export function setSignIn(platform: Platform, shop: Shop, merchant: Merchant, account: string, password = unchanged) {
  const own = platform.accounts.find(one => one.uid === merchant.uid)
  if (account !== merchant.account) {
    const name = nameOf(shop, account)
    // Names in pending applications count as taken, too.
    const others = [...shop.merchants, ...shop.merchApplications].filter(one => one !== merchant)
    if (others.some(one => one.account === account) || platform.accounts.some(one => one.account === name))
      refuse('该账号已被使用')
    merchant.account = account
    if (own) own.account = name
  }
  // The mark coming back means that the password stays, so it must not be hashed as a new one.
  if (password !== unchanged) {
    merchant.passwordHash = hashPassword(password)
    if (own) own.passwordHash = merchant.passwordHash
    // Whoever is signed in with the old password has to sign in again.
    endSessions(platform, ({ uid }) => !!own && uid === own.uid)
  }
  if (!own && merchant.check_status === 2 && merchant.account && merchant.passwordHash)
    openAccount(platform, shop, merchant)
}

export function closeAccount(platform: Platform, shop: Shop, { uid }: Merchant) {
  if (!uid) return
  endSessions(platform, one => one.uid === uid)
  platform.accounts = platform.accounts.filter(one => one.uid !== uid)
  shop.staff = shop.staff.filter(one => one.uid !== uid)
}
