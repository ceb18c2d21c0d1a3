import gcoord from 'gcoord'
import type { Point } from '../../wire/attendance/places'

/** Why the phone tells no position: the app came without HTTPS, the user won't have it, or there is no signal. */
export type NoPosition = 'insecure' | 'denied' | 'unavailable'

/** Satellites and browsers speak WGS-84; Chinese maps and the office GCJ-02, which lies a few streets beside it. */
type System = 'wgs84' | 'gcj02'
const systems = { wgs84: gcoord.WGS84, gcj02: gcoord.GCJ02 }

/** The office's point for a longitude and latitude of a system. */
export function pointAt(longitude: number, latitude: number, system: System): Point {
  const [jd, wd] = gcoord.transform([longitude, latitude], systems[system], gcoord.GCJ02)
  return { jd: jd.toFixed(6), wd: wd.toFixed(6) }
}

/** Longitude and latitude that a point of the office has in a system. */
export const coordinatesOf = ({ jd, wd }: Point, system: System) =>
  gcoord.transform<[number, number]>([Number(jd), Number(wd)], gcoord.GCJ02, systems[system])

/** Where the phone is now. */
export async function locate(): Promise<Point | NoPosition> {
  if (!isSecureContext) return 'insecure'
  return new Promise((resolve) =>
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve(pointAt(coords.longitude, coords.latitude, 'wgs84')),
      (error) => resolve(error.code === error.PERMISSION_DENIED ? 'denied' : 'unavailable'),
      { enableHighAccuracy: true, timeout: 15_000 },
    ),
  )
}
