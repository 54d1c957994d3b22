import { defineConfig } from '@playwright/test';
import { findChromium, LOOPBACK_ONLY } from './scripts/chromium';

export default defineConfig({
  testDir: 'e2e',
  outputDir: 'test-results',
  fullyParallel: true,
  workers: 4,
  timeout: 60_000,
  // A test that passes only the second time is listed as flaky: read that list.
  retries: process.env.CI ? 1 : 0,
  expect: { timeout: 10_000 },
  reporter: [['list']],
  use: {
    viewport: { width: 360, height: 780 },
    hasTouch: true,
    locale: 'en-GB',
    timezoneId: 'Europe/Madrid',
    launchOptions: { executablePath: findChromium(), args: LOOPBACK_ONLY },
    trace: 'retain-on-failure',
  },
});
