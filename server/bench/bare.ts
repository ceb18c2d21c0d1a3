import formbody from '@fastify/formbody'
import Fastify from 'fastify'
import type { AddressInfo } from 'node:net'
import { modules } from '../modules'
import { Office } from '../office/office'

/**
 * The floor: one bare route that runs the same queries, but asks neither who calls nor what he may.
 * Here `dlyhm` holds the user's id.
 */
const { counts, messages } = new Office(process.argv[2], modules)
const queries: Record<string, (yhm: string) => unknown> = {
  dspcountcx: (yhm) => counts.approvals(yhm),
  dspyhmcountcx: (yhm) => counts.own(yhm),
  loginyhmxxts: (yhm) => messages.waitingFor(yhm),
  ygyjdl: () => '',
  yhmdbsycount: (yhm) => counts.total(yhm),
}

const server = Fastify()
await server.register(formbody)
server.post<{ Body: Record<string, string> }>('*', async ({ body }) =>
  JSON.stringify(queries[body.czbz](body.yhm ?? body.dlyhm)),
)
await server.listen({ host: '127.0.0.1', port: 0 })
process.send!((server.server.address() as AddressInfo).port)
