// Measures how fast the office answers, with a large group's history in a throwaway data folder.

import { ensureChromium, findChromium } from './chromium.mjs'
import { ensureBuilt, ensureInstalled } from './steps.mjs'

if (!(await ensureInstalled())) process.exit(1)

const named = process.argv.slice(2)
if (!named.length || named.includes('phone')) {
  if (!(await ensureBuilt()) || !(await ensureChromium())) process.exit(1)
  process.env.CHROMIUM = findChromium()
}

await import('tsx')
await import('../server/bench/main.ts')
