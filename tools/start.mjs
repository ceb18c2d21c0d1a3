// Runs a program of the server, as soon as everything that it needs is there: `node tools/start.mjs server/main.ts`

import { resolve } from 'node:path'
import { pathToFileURL } from 'node:url'
import { ensureBuilt, ensureInstalled } from './steps.mjs'

if (!(await ensureInstalled()) || !(await ensureBuilt())) process.exit(1)

// In this same process, so that signals and the exit code need no passing on.
await import('tsx')
await import(pathToFileURL(resolve(process.argv[2])).href)
