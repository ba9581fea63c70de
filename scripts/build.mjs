/*
 * Installs the packages, then builds with Vite, passing on the command's arguments.
 */
import { installPackages, run } from './setup.mjs'

installPackages()
run('npx', ['--no-install', 'vite', 'build', ...process.argv.slice(2)])
