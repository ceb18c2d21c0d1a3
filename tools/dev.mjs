// Server and app side by side, both following every edit: the app on port 5173, calls go on to the server.

import { spawn } from 'node:child_process'
import { drawPictures, ensureInstalled, installed } from './steps.mjs'

if (!(await ensureInstalled()) || !(await drawPictures())) process.exit(1)

const server = spawn(installed('tsx'), ['watch', '--clear-screen=false', 'server/main.ts'], { stdio: 'inherit' })
server.on('close', (code) => process.exit(code ?? 1))
process.on('SIGTERM', () => server.kill())
// The terminal sends Ctrl-C to the server as well, and both end with it.
process.on('SIGINT', () => {})

const { createServer } = await import('vite')
const office = `http://localhost:${process.env.MUHE_PORT ?? 60060}`
const vite = await createServer({
  server: { port: 5173, proxy: { '^/(App_ashx|appwgt|mhys|ygzp|\\w+fj)/': office } },
})
await vite.listen()
vite.printUrls()
