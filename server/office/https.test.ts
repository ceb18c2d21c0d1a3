/*
 * Starts offices under different environment variables, to check HTTPS and the refusal of unusable
 * settings. `./settings` reads the environment as it is loaded, so `settingsWith` sets the
 * variables first and then loads the module anew. Modules that depend on it are imported inside
 * the test, after that call.
 */
import { spawnSync } from 'node:child_process'
import { mkdtempSync, readFileSync } from 'node:fs'
import { get } from 'node:https'
import { join } from 'node:path'
import { afterEach, expect, inject, test, vi } from 'vitest'

const folder = mkdtempSync(join(inject('dataFolders'), 'https-'))
const [certificate, key] = ['certificate.pem', 'key.pem'].map((name) => join(folder, name))
/**
 * `error` is set when the program can't be started, and the HTTPS test is then skipped.
 */
const { error: noOpenssl } = spawnSync('openssl', [
  'req',
  '-x509',
  '-newkey',
  'rsa:2048',
  '-nodes',
  '-subj',
  '/CN=localhost',
  '-out',
  certificate,
  '-keyout',
  key,
])

afterEach(() => void vi.unstubAllEnvs())

/** The settings as an office reads them that starts with these. */
async function settingsWith(environment: Record<string, string>) {
  for (const [name, value] of Object.entries(environment)) vi.stubEnv(name, value)
  vi.resetModules()
  return (await import('./settings')).settings
}

test.skipIf(noOpenssl)('with a certificate and its key the office speaks HTTPS', async () => {
  await settingsWith({ MUHE_CERTIFICATE: certificate, MUHE_CERTIFICATE_KEY: key })
  const { Office } = await import('./office')
  const { createServer } = await import('./http')
  const { modules } = await import('../modules')
  const office = new Office(folder, modules)
  const server = await createServer(office)
  const address = await server.listen({ host: '127.0.0.1', port: 0 })

  const trust = { ca: readFileSync(certificate), servername: 'localhost', agent: false }
  const status = await new Promise((resolve, reject) => {
    get(`${address}/mhys/yhxy.html`, trust, (reply) => resolve(reply.resume().statusCode)).on('error', reject)
  })
  expect(status).toBe(200)
  await server.close()
  office.close()
})

test.each<Record<string, string>>([
  { MUHE_CERTIFICATE: certificate },
  { MUHE_CERTIFICATE: certificate, MUHE_CERTIFICATE_KEY: certificate },
  { MUHE_TILE_SYSTEM: 'bd09' },
  { MUHE_COMPANY_POINT: '120.2101,30.2459,经纬度写反了' },
])('an office with the unusable settings %# says so, and stays closed', async (environment) => {
  const told = vi.spyOn(console, 'error').mockImplementation(() => {})
  // Vitest makes `process.exit` throw, so the import rejects instead of ending the test run.
  await expect(settingsWith(environment)).rejects.toThrow('process.exit')
  // The first variable of each case must be named in the message. In the last case 120.2101 stands
  // where the latitude belongs, which ends at 90.
  expect(told.mock.lastCall![0]).toContain(Object.keys(environment)[0])
})
