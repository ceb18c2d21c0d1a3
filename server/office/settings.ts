import { readFileSync } from 'node:fs'
import { isIP } from 'node:net'
import { resolve } from 'node:path'
import { createSecureContext } from 'node:tls'
import { latitude, longitude, type MapSettings } from '../../wire/attendance/places'

// The office's days begin where the group works, though a server's own clock often runs on UTC.
process.env.TZ ??= 'Asia/Shanghai'

/** What a deployment decides, each with a default that works on the first start. */
export const settings = {
  host: process.env.MUHE_HOST ?? '0.0.0.0',
  port: Number(process.env.MUHE_PORT ?? 60060),
  /** Holds the database and every stored file: back up this folder. */
  dataFolder: resolve(process.env.MUHE_DATA ?? 'data'),
  /** The built app that the office serves */
  appFolder: resolve(import.meta.dirname, '../../dist/phone'),
  /** The file with the key of the encrypted passwords, where it is kept outside the data folder */
  secretsKey: process.env.MUHE_SECRETS_KEY ? resolve(process.env.MUHE_SECRETS_KEY) : undefined,
  /** With a certificate and its key the office speaks HTTPS. */
  https: certificate(process.env.MUHE_CERTIFICATE, process.env.MUHE_CERTIFICATE_KEY),
  /** The proxies in front of the office, whose word on a phone's address is taken */
  proxies: proxies(process.env.MUHE_PROXY),
  /** Address of the map's tiles, with {x}, {y} and {z}, and the system of coordinates in which they are drawn */
  tiles: process.env.MUHE_TILES ?? '',
  tileSystem: tileSystem(process.env.MUHE_TILE_SYSTEM),
  /** The service that tells the address of a point. Its key never leaves the office for anywhere else. */
  geocoder: process.env.MUHE_GEOCODER ?? '',
  geocoderKey: process.env.MUHE_GEOCODER_KEY ?? '',
  /** Where maps stand until the phone knows its position */
  company: companyPoint(process.env.MUHE_COMPANY_POINT),
}

function certificate(certificateFile?: string, keyFile?: string) {
  if (!certificateFile && !keyFile) return null
  if (!certificateFile || !keyFile) stop('HTTPS needs both MUHE_CERTIFICATE and MUHE_CERTIFICATE_KEY.')
  try {
    const files = { cert: readFileSync(certificateFile), key: readFileSync(keyFile) }
    createSecureContext(files)
    return files
  } catch (error) {
    stop(`MUHE_CERTIFICATE and MUHE_CERTIFICATE_KEY are no certificate with its key: ${(error as Error).message}`)
  }
}

function proxies(list?: string) {
  if (!list) return false
  const addresses = list.split(',').map((address) => address.trim())
  if (addresses.every((address) => isIP(address.replace(/\/\d+$/, '')))) return addresses
  stop('MUHE_PROXY is addresses or networks, joined by commas: 127.0.0.1,10.0.8.0/24')
}

function tileSystem(name = 'gcj02'): MapSettings['tileSystem'] {
  return name === 'gcj02' || name === 'wgs84' ? name : stop('MUHE_TILE_SYSTEM is gcj02 or wgs84.')
}

function companyPoint(text?: string): MapSettings['company'] {
  if (!text) return
  const [wd, jd = '', ...name] = text.split(',').map((part) => part.trim())
  if (latitude.accepts(wd) && longitude.accepts(jd)) return { wd, jd, mc: name.join() }
  stop('MUHE_COMPANY_POINT is latitude, longitude and name: 30.2459,120.2101,沐禾集团')
}

/** Ends the process, and tells its keeper what he has to put right. */
export function stop(why: string): never {
  console.error(why)
  process.exit(1)
}
