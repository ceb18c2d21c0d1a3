import { name } from '../admin/catalogue'
import { actor, asks, type Field, key, type Outcome, upTo } from '../operation'

/** Longitude and latitude in GCJ-02, as decimal degrees. They stay the texts that were sent. */
export interface Point {
  jd: string
  wd: string
}

/** A point with its name and address */
export interface Place extends Point {
  mc: string
  dz: string
}

/** A place at which staff clock in. */
export interface CommonPosition extends Place {
  id: string
  /** Name and address as one text */
  dzmc: string
}

/** What a phone needs to draw a map. An office may have set none of it. */
export interface MapSettings {
  /** Address of the tiles, or the empty text */
  tiles: string
  tileSystem: 'gcj02' | 'wgs84'
  company?: Omit<Place, 'dz'>
}

const degrees = (most: number): Field => ({
  accepts: (value) => /^-?\d{1,3}(\.\d{1,17})?$/.test(value) && Math.abs(Number(value)) <= most,
})
export const longitude = degrees(180)
export const latitude = degrees(90)

export const longestAddress = 200
export const address = upTo(longestAddress)

export const placeText = ({ mc, dz }: Pick<Place, 'mc' | 'dz'>) => `${mc}【${dz}】`

/** How far, in degrees, a phone may be from a common position (556 m) and from a place named in the field (222 m) */
export const reach = { common: 0.005, field: 0.002 }

/** Whether two points lie within so many degrees on the sphere, which is equally far in every direction. */
export function near(a: Point, b: Point, most: number): boolean {
  const [jdA, wdA, jdB, wdB] = [a.jd, a.wd, b.jd, b.wd].map((value) => (Number(value) * Math.PI) / 180)
  const haversine = Math.sin((wdB - wdA) / 2) ** 2 + Math.cos(wdA) * Math.cos(wdB) * Math.sin((jdB - jdA) / 2) ** 2
  return (2 * Math.asin(Math.sqrt(haversine)) * 180) / Math.PI <= most
}

export const places = {
  getcydz: asks({}).gives<CommonPosition[]>(),
  setcydz: asks({ mc: name, dz: address, jd: longitude, wd: latitude }).gives<Outcome<'cm'>>(),
  deletecydz: asks({ id: key, dlyhm: actor }).gives<Outcome>(),
  getmap: asks({}).gives<MapSettings>(),
  /** Name and address of a point where the office can find them, or else what its service objects, or nothing */
  getaddress: asks({ jd: longitude, wd: latitude }).gives<{ mc?: string; dz?: string; message?: string }>(),
}
