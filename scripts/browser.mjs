import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

/** The shell without a window is the lightest for tests. */
const names = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
]

/** The installed Chrome or Chromium: the one in CHROME, on the PATH, or where its installer puts it. */
export function findBrowser() {
  return [
    process.env.CHROME,
    ...(process.env.PATH ?? '').split(delimiter).flatMap(folder => names.map(name => join(folder, name))),
    '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
    'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
  ].find(path => path && existsSync(path))
}
