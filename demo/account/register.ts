/*
 * Takes in applications for store accounts from people who are not signed in. The shop comes from
 * query.shop_id; the form first asks what kind of account it wants, may check a name and password,
 * and then files the application. That leaves a waiting entry at the shop and creates no account.
 */
import { checkUserExists, createStoreAccount, getQuickReg } from '../../src/api/register'
import type { StoreApplication } from '../../src/api/register'
import { attachmentRoot } from '../core/attachment'
import { hashPassword } from '../sessions'
import { answers, refuse, text } from '../routes'
import type { Area, OpenCall } from '../routes'

declare module '../shop' {
  interface Shop {
    /** stores that asked to be taken in and wait for the shop's answer */
    applications: (Omit<StoreApplication, 'password'> & { passwordHash: string; status: 'waiting' })[]
  }
}

/** The kind of account that a shop asks for. */
const kinds: Record<number, string> = { 102: 'email', 104: 'username' }

const shopOf = ({ platform, query }: OpenCall) =>
  platform.shops.find(shop => String(shop.id) === text(query.shop_id)) ?? refuse('店铺不存在')

function checkAccount({ platform }: OpenCall, account: string) {
  // A name is taken if any account on the platform uses it as name, mobile or email, or if an
  // application at any shop has asked for it.
  const taken =
    platform.accounts.some(one => one.account === account || one.mobile === account || one.email === account) ||
    platform.shops.some(shop => shop.applications.some(one => one.account === account))
  if (taken) refuse('该账号已存在，请更换')
}

export const register: Area = {
  seed(shop) {
    // Has to be set for every shop before the first call, since checkAccount walks the
    // applications of all of them.
    shop.applications = []
  },

  open: [
    answers(getQuickReg, call => {
      const shop = shopOf(call)
      // A quick_reg of 0 is kept, since only a missing setting becomes 1. Shops outside the table
      // of kinds register by mobile.
      return {
        name: shop.name,
        quick_reg: shop.settings.quick_reg ?? 1,
        register_type: kinds[shop.id] ?? 'mobile',
        attachment_root: attachmentRoot(call.headers),
      }
    }),

    answers(checkUserExists, call => {
      // Called only for its refusal of an unknown shop.
      shopOf(call)
      checkAccount(call, text(call.query.username))
      if (text(call.query.password).length < 6) refuse('密码不能少于6位')
    }),

    answers(createStoreAccount, call => {
      const shop = shopOf(call)
      // Takes the password out of what is stored; only its hash goes in below.
      const { password, ...application } = call.query as unknown as StoreApplication
      // Checked again here, because the name may have been taken since the form asked, or the form
      // may not have asked.
      checkAccount(call, application.account)
      shop.applications.push({ ...application, passwordHash: hashPassword(password), status: 'waiting' })
    }),
  ],
}
