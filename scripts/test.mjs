import { spawn } from 'node:child_process'
import { installBrowser, installPackages, root } from './setup.mjs'

installPackages()
await installBrowser()

/** Runs a tool of the project and shows its output in one piece. */
function check(name, ...args) {
  const started = Date.now()
  return new Promise(resolve => {
    const child = spawn('npx', ['--no-install', ...args], { cwd: root, shell: process.platform === 'win32' })
    let output = ''
    child.stdout.on('data', chunk => (output += chunk))
    child.stderr.on('data', chunk => (output += chunk))
    child.on('close', code => {
      console.log(`${code ? '✗' : '✓'} ${name} (${((Date.now() - started) / 1000).toFixed(0)}s)`)
      if (code || name.endsWith('tests')) console.log(output.trimEnd())
      resolve(code === 0)
    })
  })
}

const units = check('unit tests', 'vitest', 'run')
/** The first writes the types of what pages use without importing it, the second is what the browser opens. */
const built = await Promise.all([
  check('build', 'vite', 'build'),
  check('build with the demo shop', 'vite', 'build', '--mode', 'demo'),
])
if (!built.every(Boolean)) process.exit(1)
/** What keeps one core busy goes beside what takes the longest. */
const roads = check('end-to-end tests', 'playwright', 'test', '--reporter=dot')
const results = [
  await check('types', 'vue-tsc', '--noEmit'),
  await check('lint', 'eslint', '.', '--max-warnings', '0'),
  await check('format', 'prettier', '--check', '.'),
  await units,
  await roads,
]
if (!results.every(Boolean)) process.exit(1)
