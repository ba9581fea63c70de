import { readdirSync, statSync } from 'node:fs'
import { root, run } from './setup.mjs'

const sources = ['src', 'public', 'scripts', 'index.html', 'vite.config.ts', 'demo/phone.ts', 'package-lock.json']

/** When a file or something in a folder changed last; a folder's own time tells what was removed. */
function changed(path) {
  const stats = statSync(path, { throwIfNoEntry: false })
  // the build writes these itself
  if (!stats || path.endsWith('.d.ts')) return 0
  const inside = stats.isDirectory() ? readdirSync(path).map(name => changed(`${path}/${name}`)) : []
  return Math.max(stats.mtimeMs, ...inside)
}

/** The end-to-end tests run against the app as it stands, not against what was built last. */
export default function buildDemo() {
  if (changed(`${root}dist/demo/index.html`) > Math.max(...sources.map(path => changed(root + path)))) return
  console.log('building the demo version ...')
  run('npx', ['--no-install', 'vite', 'build', '--mode', 'demo', '--logLevel', 'error'])
}
