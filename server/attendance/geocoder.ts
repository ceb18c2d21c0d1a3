import { longestName } from '../../wire/admin/catalogue'
import { longestAddress, type places, type Point } from '../../wire/attendance/places'
import type { Reply } from '../../wire/operation'
import { log } from '../office/log'
import { settings } from '../office/settings'

/** What the service answers, as far as it keeps its word */
interface Found {
  status?: unknown
  message?: unknown
  result?: { address?: unknown; formatted_addresses?: { recommend?: unknown } }
}

const patience = 5000

/** Asks the map provider what is at a point. Without a provider, or its answer, the office knows nothing of it. */
export async function findAddress({ jd, wd }: Point): Promise<Reply<typeof places.getaddress>> {
  const { geocoder, geocoderKey: key } = settings
  if (!geocoder) return {}
  // A service may quote the request in what it objects.
  const told = (text: unknown, most: number) =>
    typeof text === 'string' ? [...(key ? text.replaceAll(key, '***') : text)].slice(0, most).join('') : ''
  try {
    const url = `${geocoder.replace(/\/$/, '')}/ws/geocoder/v1/?location=${wd},${jd}&key=${encodeURIComponent(key)}`
    const reply = await fetch(url, { signal: AbortSignal.timeout(patience) })
    const { status, message, result } = (await reply.json()) as Found
    if (status !== 0) return { message: told(message, longestAddress) }
    return { mc: told(result?.formatted_addresses?.recommend, longestName), dz: told(result?.address, longestAddress) }
  } catch (error) {
    // Not the error's text: it may hold the address, and with it the key.
    log.warn({ cause: (error as Error).name }, 'the geocoder gave no answer')
    return {}
  }
}
