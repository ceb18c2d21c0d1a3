import fastifyStatic from '@fastify/static'
import type { FastifyInstance } from 'fastify'
import { mkdirSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { Office } from './office'
import { updatesFolder } from './updates'

const builtApp = fileURLToPath(new URL('../../dist/phone', import.meta.url))
/** The build before: phones that opened the app then still ask for its files. */
const earlierApp = fileURLToPath(new URL('../../dist/phone-earlier', import.meta.url))
const agreements = fileURLToPath(new URL('../agreements', import.meta.url))

/** The folders that phones read by address: the app, its update packages and the agreements. */
export async function serveFiles(server: FastifyInstance, office: Office) {
  mkdirSync(updatesFolder(office.folder), { recursive: true })
  await server.register(fastifyStatic, {
    root: [builtApp, earlierApp],
    suppressWarning: true,
    preCompressed: true,
    setHeaders(reply, path) {
      // Built files carry a hash of their content in their names, pictures are asked for with the app's version.
      const lasting = /[\\/](assets|static)[\\/]/.test(path)
      reply.header('cache-control', lasting ? 'public, max-age=31536000, immutable' : 'no-cache')
    },
  })
  await server.register(fastifyStatic, { root: updatesFolder(office.folder), prefix: '/appwgt/', decorateReply: false })
  await server.register(fastifyStatic, { root: agreements, prefix: '/mhys/', decorateReply: false })
}
