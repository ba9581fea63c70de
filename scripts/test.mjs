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

/** The build writes the types of what pages use without importing it, so it comes first. */
const built = await check('build', 'vite', 'build')
const results = await Promise.all([
  built,
  check('build with the demo shop', 'vite', 'build', '--mode', 'demo'),
  check('types', 'vue-tsc', '--noEmit'),
  check('lint', 'eslint', '.', '--max-warnings', '0'),
  check('format', 'prettier', '--check', '.'),
  check('unit tests', 'vitest', 'run'),
])
if (!results.every(Boolean)) process.exit(1)
if (!(await check('end-to-end tests', 'playwright', 'test'))) process.exit(1)
