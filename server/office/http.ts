import formbody from '@fastify/formbody'
import Fastify, { type FastifyInstance, type FastifyReply, type FastifyRequest } from 'fastify'
import { setFlagsFromString } from 'node:v8'
import { endpoints } from '../../wire/endpoints'
import { doChores } from './chores'
import { compressLong } from './compression'
import { HttpConnection } from './connection'
import { serveFiles } from './files'
import { parseForm } from './forms'
import { cut, log } from './log'
import type { Office } from './office'
import { TurnedAway } from './refusals'
import { type Form, perform } from './perform'
import { keyOf } from './sessions'
import { settings } from './settings'

// In some starts the engine guesses from the first burst of requests that their objects live long, and from then on
// the office answers only some 10,000 polls a second in place of 17,000: too few for the morning rush.
setFlagsFromString('--no-allocation-site-pretenuring')

/** The office's HTTP side: the operations, the stored files and the app itself. */
export async function createServer(office: Office): Promise<FastifyInstance> {
  const server = Fastify({
    // A phone that went out of reach halfway doesn't keep its request open.
    requestTimeout: 300_000,
    https: settings.https,
    trustProxy: settings.proxies,
    frameworkErrors: answerError,
  })
  // Phones send forms, and nothing else is read.
  server.removeAllContentTypeParsers()
  await server.register(formbody, { parser: parseForm })

  server.addHook('onRequest', ({ method, headers }, reply, done) => {
    // The app on a phone may come from elsewhere than the office that it calls. Its own app's polls go without.
    const isOwn = method === 'POST' && (!headers.origin || headers['sec-fetch-site'] === 'same-origin')
    if (!isOwn) reply.header('access-control-allow-origin', '*')
    reply.header('x-content-type-options', 'nosniff')
    done()
  })
  server.options('*', (_, reply) =>
    reply
      .headers({
        'access-control-allow-headers': 'authorization, content-type, idempotency-key',
        'access-control-max-age': '86400',
      })
      .send(),
  )

  server.setErrorHandler(answerError)
  server.setNotFoundHandler((_, reply) => reply.code(404).send('no such address'))

  for (const path of Object.keys(endpoints)) {
    server.post(`/App_ashx/${path}.ashx`, { onSend: compressLong }, (request) => {
      if (!request.body) throw new TurnedAway(415, 'no form')
      const idempotencyKey = request.headers['idempotency-key'] as string | undefined
      return perform(office, path, request.body as Form, keyOf(request), new HttpConnection(request), idempotencyKey)
    })
  }

  for (const serve of office.modules.addresses) await server.register((scope) => serve(scope, office))
  await serveFiles(server, office)
  doChores(server, office)
  return server
}

function answerError(error: Error & { statusCode?: number }, request: FastifyRequest, reply: FastifyReply) {
  const status = error.statusCode ?? 500
  // Not the query: it may name a picture, and who knows that name may look at it.
  const line = { url: request.url.split('?')[0], czbz: (request.body as Form | undefined)?.czbz, ip: request.ip }
  if (status < 500) log.warn({ ...line, why: error.message }, 'turned away')
  else log.error({ ...line, err: error }, 'failed')
  reply
    .code(status)
    .type('text/plain')
    .send(status < 500 ? cut(error.message) : 'failed')
}
