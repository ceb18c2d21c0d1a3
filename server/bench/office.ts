/*
 * Serves the data folder given as first argument on a free port of this machine, and sends that
 * port to the parent process, so it has to be forked.
 */
import type { AddressInfo } from 'node:net'
import { modules } from '../modules'
import { createServer } from '../office/http'
import { Office } from '../office/office'

/** The office just as phones reach it */
const server = await createServer(new Office(process.argv[2], modules))
await server.listen({ host: '127.0.0.1', port: 0 })
process.send!((server.server.address() as AddressInfo).port)
