import { spawnSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

export const root = fileURLToPath(new URL('..', import.meta.url))

export function run(command, args, options = {}) {
  const { status } = spawnSync(command, args, {
    cwd: root,
    stdio: 'inherit',
    shell: process.platform === 'win32',
    ...options,
  })
  if (status !== 0) process.exit(status ?? 1)
}

/** Installs the packages on a fresh clone, and after the lock file has changed. */
export function installPackages() {
  const installed = `${root}node_modules/.package-lock.json`
  if (existsSync(installed) && statSync(installed).mtimeMs >= statSync(`${root}package-lock.json`).mtimeMs) return
  console.log('正在安装依赖 / installing packages ...')
  run('npm', ['ci', '--loglevel', 'error'])
}

/** Finds a browser for the tests; on Debian as root it installs one. */
export async function installBrowser() {
  const { findBrowser } = await import('./browser.mjs')
  if (findBrowser()) return
  if (process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    console.log('installing Chromium ...')
    const quiet = { stdio: ['ignore', 'ignore', 'inherit'], env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } }
    run('apt-get', ['update'], quiet)
    // older releases have the whole browser only
    const light = spawnSync('apt-cache', ['show', 'chromium-headless-shell']).status === 0
    const browser = light ? 'chromium-headless-shell' : 'chromium'
    run('apt-get', ['install', '-y', '--no-install-recommends', browser, 'fonts-noto-cjk'], quiet)
  } else {
    console.error('The tests need Chrome or Chromium: install one, or name it in the variable CHROME.')
    process.exit(1)
  }
}
