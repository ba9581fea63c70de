/*
 * Starts the development server and prints where to reach it. The packages are installed first,
 * then the port comes from the command line and the host from HOST, which is this machine alone
 * unless set. The printed addresses are known only after the server listens.
 */
import { parseArgs } from 'node:util'
import { installPackages, root } from './setup.mjs'

installPackages()
/**
 * Imported here and not at the top, because a static import would be resolved before
 * installPackages has run and fail on a fresh clone.
 */
const { createServer } = await import('vite')

function chosenPort() {
  try {
    // "abc" becomes NaN and fails both comparisons, while an unknown option makes parseArgs throw;
    // either way the usage line follows and the exit code is 1.
    const port = Number(parseArgs({ options: { port: { type: 'string', default: '5173' } } }).values.port)
    if (port > 0 && port < 65536) return port
  } catch {
    // told below, like a port that is none
  }
  console.error('用法 / usage: npm start -- --port 8080')
  process.exit(1)
}

const port = chosenPort()
const host = process.env.HOST ?? '127.0.0.1'
const server = await createServer({ root, server: { port, host, open: false } })
await server.listen()
// a phone in the same network reaches the address that is not this machine's own
const address = server.resolvedUrls.network[0] ?? server.resolvedUrls.local[0]

console.log('\n  商家助手')
server.printUrls()
if (process.env.API_HOST) console.log(`\n  平台 / platform: ${process.env.API_HOST}\n`)
else
  console.log(`
  演示帐号 / demo accounts (密码 / password: demo123)
    owner      店主，四家店铺，其中云栖书店无权进入 / owner of four shops, one of which lets nobody in
    clerk      核销员 / verifies codes
    cashier    收银员 / cashier
    merchant   商户 / merchant in a shop
    agent      客服 / answers customers beside the owner

  以客户身份联系客服 / write to the shop as a customer: ${address}api/demo/customer
  核销码、条码和付款码 / codes to scan at the desk and the cashier: ${address}demo/codes
  业务端扫码登录 / back office that a phone signs in: ${address}shop/apps/manageapp/manage/qrcode-login

  忘记密码 / forgotten password: 手机号 / mobile 13800000001, 邮箱 / e-mail owner@demo.test;
    验证码显示在此窗口 / the code appears in this window. 安全问题答案 / security answer: 杭州
`)
