import { defineConfig } from 'vitest/config'
import { findChromium } from './tools/chromium.mjs'

// Phone and server stand in one place, whatever the clock of the machine that tests them.
process.env.TZ = 'Asia/Shanghai'

export default defineConfig({
  test: {
    include: ['{phone,server,tests}/**/*.test.ts'],
    globalSetup: 'tests/sample.ts',
    testTimeout: 180_000,
    hookTimeout: 20_000,
    expect: { poll: { timeout: 15_000 } },
    env: { CHROMIUM: findChromium() },
  },
})
