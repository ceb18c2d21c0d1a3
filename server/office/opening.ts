import { networkInterfaces } from 'node:os'
import { createServer } from './http'
import type { Office } from './office'
import { settings } from './settings'

/** Opens the office to phones, until the process is told to stop. */
export async function open(office: Office) {
  const { host, port } = settings
  const server = await createServer(office)
  try {
    await server.listen({ host, port })
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error
    console.error(`Port ${port} is taken. MUHE_PORT sets another.`)
    process.exit(1)
  }

  const scheme = settings.https ? 'https' : 'http'
  const addresses = Object.values(host === '0.0.0.0' ? networkInterfaces() : {})
    .flat()
    .filter((address) => address?.family === 'IPv4' && !address.internal)
    .map((address) => `\n  on a phone:   ${scheme}://${address!.address}:${port}`)
  console.log(`\n沐禾办公 is open: ${scheme}://localhost:${port}${addresses.join('')}`)

  let closing = false
  const close = async () => {
    // npm passes Ctrl-C on to a process that has already had it from the terminal.
    if (closing) return
    closing = true
    setTimeout(() => server.server.closeAllConnections(), 5000).unref()
    await server.close()
    office.close()
    process.exit(0)
  }
  process.on('SIGINT', close)
  process.on('SIGTERM', close)
}
