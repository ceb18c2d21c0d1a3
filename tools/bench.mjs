// Measures how fast the office answers, with a large group's history in a throwaway data folder.

import { ensureInstalled } from './steps.mjs'

if (!(await ensureInstalled())) process.exit(1)

await import('tsx')
await import('../server/bench/main.ts')
