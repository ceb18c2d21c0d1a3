import { networkInterfaces } from 'node:os'
import { found } from './office/founding'
import { createServer } from './office/http'
import { Office } from './office/office'
import { settings } from './office/settings'

const office = new Office(settings.dataFolder)
const administrator = await found(office)
const server = await createServer(office)
await server.listen({ host: settings.host, port: settings.port })

const addresses = Object.values(networkInterfaces())
  .flat()
  .filter((address) => address?.family === 'IPv4' && !address.internal)
  .map((address) => `http://${address!.address}:${settings.port}`)
console.log(`\n沐禾办公 is open: http://localhost:${settings.port}${addresses.map((a) => `\n  on a phone:   ${a}`).join('')}`)
if (administrator) {
  console.log(`\nFirst administrator: login name ${administrator.dlm}, password ${administrator.password}`)
  console.log('The password is shown this once. Sign in and change it.\n')
}

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, async () => {
    await server.close()
    office.close()
    process.exit(0)
  })
}
