import { defineConfig } from '@playwright/test'
import { findBrowser } from './scripts/setup.mjs'

/** Journeys walk through the built app as on a phone; each worker has stand-ins of its own. */
export default defineConfig({
  testDir: 'journeys',
  testMatch: '**/*.journey.ts',
  outputDir: 'node_modules/.cache/journeys',
  fullyParallel: true,
  // They wait more than they compute.
  workers: '125%',
  forbidOnly: !!process.env.CI,
  retries: process.env.CI ? 1 : 0,
  reporter:
    process.env.npm_lifecycle_event === 'sheets' ? [['list'], ['./journeys/sheets/reporter.ts']] : [['list']],
  timeout: 90_000,
  expect: { timeout: 15_000 },
  use: {
    viewport: { width: 375, height: 812 },
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    actionTimeout: 15_000,
    // A page that still moves out would be found beside the one below.
    contextOptions: { reducedMotion: 'reduce' },
    trace: 'on-first-retry',
    screenshot: 'only-on-failure',
    // Pages that share a process share the compiled code, too.
    launchOptions: { executablePath: findBrowser(), args: ['--renderer-process-limit=1'] },
  },
})
