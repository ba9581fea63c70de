import { spawnSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

export const root = fileURLToPath(new URL('..', import.meta.url))

const start = (command, args, options) =>
  spawnSync(command, args, { cwd: root, stdio: 'inherit', shell: process.platform === 'win32', ...options }).status

const succeeds = (...call) => start(...call) === 0

export function run(...call) {
  const status = start(...call)
  if (status !== 0) process.exit(status ?? 1)
}

/** Installs the packages on a fresh clone, and after the lock file has changed. */
export function installPackages() {
  const installed = `${root}node_modules/.package-lock.json`
  if (existsSync(installed) && statSync(installed).mtimeMs >= statSync(`${root}package-lock.json`).mtimeMs) return
  console.log('正在安装依赖 / installing packages ...')
  run('npm', ['ci', '--loglevel', 'error'])
}

/** Debian's own browser comes with all that it needs, and only root may install it. */
function installFromDebian() {
  if (process.getuid?.() !== 0 || !existsSync('/usr/bin/apt-get')) return false
  const quiet = { stdio: ['ignore', 'ignore', 'inherit'], env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } }
  // older releases have the whole browser only
  const browser = () =>
    succeeds('apt-cache', ['show', 'chromium-headless-shell'], { stdio: 'ignore' })
      ? 'chromium-headless-shell'
      : 'chromium'
  return (
    succeeds('apt-get', ['update'], quiet) &&
    succeeds('apt-get', ['install', '-y', '--no-install-recommends', browser(), 'fonts-noto-cjk'], quiet)
  )
}

/** Sees to a browser for the tests: one that is there, else the system's, else one that Playwright keeps for itself. */
export async function installBrowser() {
  const { findBrowser } = await import('./browser.mjs')
  const { chromium } = await import('@playwright/test')
  let reason
  const ownOpens = async () => {
    try {
      await (await chromium.launch()).close()
      return true
    } catch (error) {
      reason = error.message
    }
  }
  if (findBrowser() || (await ownOpens())) return
  console.log('installing Chromium for the tests ...')
  if (installFromDebian()) return
  if (succeeds('npx', ['--no-install', 'playwright', 'install', '--only-shell', 'chromium']) && (await ownOpens()))
    return
  console.error(`${reason}

The tests need Chrome or Chromium. Do one of these, then start them again:
  - install Chrome or Chromium as you install other programs
  - name one that is there:  CHROME=/path/to/chrome npm test
  - behind a proxy, set HTTPS_PROXY, so that one can be downloaded`)
  process.exit(1)
}
