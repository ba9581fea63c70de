import { defineConfig } from '@playwright/test'
import { findBrowser } from './scripts/browser.mjs'

export default defineConfig({
  testDir: 'tests',
  testMatch: '**/*.test.ts',
  globalSetup: './scripts/build-demo.mjs',
  fullyParallel: true,
  /** each keeps about one core busy */
  workers: '90%',
  /** a second try records what happens; what passes only then is told as flaky, and wants mending */
  retries: 1,
  /** limits for a machine that is slow and busy: a road that stands still is told all the same */
  timeout: 90000,
  expect: { timeout: 15000 },
  reporter: [['line']],
  use: {
    browserName: 'chromium',
    launchOptions: { executablePath: findBrowser() },
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    isMobile: true,
    hasTouch: true,
    /** the files kept on a phone would hide from a test what the app asks for */
    serviceWorkers: 'block',
    locale: 'zh-CN',
    timezoneId: process.env.TZ,
    contextOptions: { reducedMotion: 'reduce' },
    trace: 'on-first-retry',
  },
})
