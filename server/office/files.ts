import fastifyStatic from '@fastify/static'
import type { FastifyInstance } from 'fastify'
import { mkdirSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { Office } from './office'
import { settings } from './settings'
import { updatesFolder } from './updates'

const agreements = fileURLToPath(new URL('../agreements', import.meta.url))

/**
 * The app runs its own scripts only, and in nobody's frame. It may ask any address: the user can type another
 * office, maps come from elsewhere, and its frames show agreements, documents and the store.
 */
const appPolicy = [
  "default-src 'self'",
  "style-src 'self' 'unsafe-inline'",
  "font-src 'self' data:",
  'img-src * blob: data:',
  'connect-src * blob: data:',
  'frame-src * blob:',
  "object-src 'none'",
  "base-uri 'none'",
  "form-action 'none'",
  "frame-ancestors 'none'",
].join('; ')

/** Agreements may be framed: the app that shows them can come from another address. */
const agreementPolicy = "default-src 'none'; style-src 'self'; img-src 'self'"

/** The folders that phones read by address: the app, its update packages and the agreements. */
export async function serveFiles(server: FastifyInstance, office: Office) {
  mkdirSync(updatesFolder(office.folder), { recursive: true })
  await server.register(fastifyStatic, {
    // Also the build before: phones that opened the app then still ask for its files.
    root: [settings.appFolder, `${settings.appFolder}-earlier`],
    suppressWarning: true,
    preCompressed: true,
    setHeaders(reply, path) {
      // Built files carry a hash of their content in their names, pictures are asked for with the app's version.
      const lasting = /[\\/](assets|static)[\\/]/.test(path)
      reply.header('cache-control', lasting ? 'public, max-age=31536000, immutable' : 'no-cache')
      reply.headers({ 'content-security-policy': appPolicy, 'x-frame-options': 'DENY' })
    },
  })
  await server.register(fastifyStatic, { root: updatesFolder(office.folder), prefix: '/appwgt/', decorateReply: false })
  await server.register(fastifyStatic, {
    root: agreements,
    prefix: '/mhys/',
    decorateReply: false,
    setHeaders: (reply) => reply.header('content-security-policy', agreementPolicy),
  })
}
