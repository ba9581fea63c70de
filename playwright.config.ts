import { defineConfig } from '@playwright/test'
import { findBrowser } from './scripts/browser.mjs'

export default defineConfig({
  testDir: 'tests',
  testMatch: '**/*.test.ts',
  globalSetup: './scripts/build-demo.mjs',
  fullyParallel: true,
  workers: process.env.CI ? 6 : undefined,
  retries: process.env.CI ? 1 : 0,
  timeout: 30000,
  expect: { timeout: 7000 },
  reporter: [['line']],
  use: {
    browserName: 'chromium',
    launchOptions: { executablePath: findBrowser() },
    viewport: { width: 390, height: 844 },
    /** pictures to look at are sharp, a plain run is light */
    deviceScaleFactor: process.env.CI ? 1 : 2,
    isMobile: true,
    hasTouch: true,
    /** the files kept on a phone would hide from a test what the app asks for */
    serviceWorkers: 'block',
    locale: 'zh-CN',
    timezoneId: process.env.TZ,
    contextOptions: { reducedMotion: 'reduce' },
    trace: 'retain-on-failure',
  },
})
