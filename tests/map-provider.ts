/*
 * Runs a small HTTP server on the loopback in place of a map service and points the office's
 * shared settings at it until the running test ends. The array it returns goes on filling with the
 * URLs that are asked for.
 */
import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { onTestFinished } from 'vitest'
import { settings } from '../server/office/settings'
import { png } from './pictures'

export const geocoderKey = 'K3Y-of-the-office'
export const found = { status: 0, result: { address: '江南大道588号', formatted_addresses: { recommend: '远航贸易' } } }

/** For the running test the office has a map provider, whose geocoder gives this answer. Returns what it is asked. */
export async function useMapProvider(answer = JSON.stringify(found)): Promise<string[]> {
  const asked: string[] = []
  const provider = createServer(({ url = '' }, reply) => {
    asked.push(url)
    reply.end(url.startsWith('/tiles/') ? png : answer)
  }).listen(0, '127.0.0.1')
  await once(provider, 'listening')
  const geocoder = `http://127.0.0.1:${(provider.address() as AddressInfo).port}`

  // These settings belong to the whole process, so the old values are kept for the tests that
  // follow.
  const before = { ...settings }
  Object.assign(settings, { geocoder, geocoderKey, tiles: `${geocoder}/tiles/{z}/{x}/{y}.png` })
  onTestFinished(() => {
    Object.assign(settings, before)
    provider.close().closeAllConnections()
  })
  return asked
}
