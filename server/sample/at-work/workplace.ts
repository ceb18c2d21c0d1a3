import { Resvg } from '@resvg/resvg-js'
import { writeFileSync } from 'node:fs'
import type { PictureFolder } from '../../../wire/attachments/pictures'
import type { Endpoints, OperationOf } from '../../../wire/endpoints'
import type { Reply, Sent } from '../../../wire/operation'
import { newName, openStore, pathOf } from '../../attachments/files'
import { pictures } from '../../families/pictures/schema'
import type { Office } from '../../office/office'
import { perform } from '../../office/perform'
import { chineseDate, timestamp } from '../../office/time'
import { person } from '../organisation'

export type Workplace = ReturnType<typeof workplace>
export type Work = (place: Workplace) => Promise<void>

/** The people of the sample at work: they send what their phones would, and so keep every rule of the office. */
export function workplace(office: Office) {
  openStore(office)
  const keys = new Map<string, string>()

  function as(dlm: string) {
    const { yhm, xm } = person(dlm)
    if (!keys.has(yhm)) keys.set(yhm, office.sessions.open(yhm, ''))
    const key = keys.get(yhm)!

    async function call<E extends keyof Endpoints, C extends keyof Endpoints[E] & string>(
      endpoint: E,
      czbz: C,
      fields: Sent<OperationOf<E, C>>,
    ) {
      const form = Object.fromEntries(Object.entries({ ...fields, czbz }).map(([name, value]) => [name, String(value)]))
      const reply = await perform(office, endpoint, form, key)
      if (reply === 'sb') throw new Error(`${endpoint} ${czbz} of ${dlm} was refused`)
      return reply as Reply<OperationOf<E, C>>
    }

    /** Stores the picture of a paper, and returns its name. */
    function store(mlstr: PictureFolder, subFolder = yhm): string {
      const fj = `${newName()}.png`
      writeFileSync(pathOf(office, fj), paper)
      office.db.insert(pictures).values({ fj, mlstr, subFolder, yhm, rqsj: timestamp() }).run()
      return fj
    }

    return { yhm, xm, key, call, store }
  }

  return { office, as }
}

/** The day so many days from today. */
export function inDays(days: number): Date {
  const day = new Date()
  day.setDate(day.getDate() + days)
  return day
}

/** A time of that day, as the start or end of a request. */
export const at = (days: number, time: string) => `${chineseDate(inDays(days))} ${time}`

const lines = [420, 380, 440, 300, 410, 240].map(
  (width, line) => `<rect x="80" y="${200 + 60 * line}" width="${width}" height="16" rx="8" fill="#c9cdd4"/>`,
)

/** The picture of a paper with a seal */
export const paper = new Resvg(
  `<svg xmlns="http://www.w3.org/2000/svg" width="600" height="800">
    <rect width="600" height="800" fill="#fdfcf7"/><rect x="180" y="90" width="240" height="30" rx="8" fill="#6b7280"/>
    ${lines.join('')}
    <g fill="none" stroke="#d9363e" stroke-width="6"><circle cx="440" cy="660" r="70"/><circle cx="440" cy="660" r="22"/></g>
  </svg>`,
  { font: { loadSystemFonts: false } },
)
  .render()
  .asPng()
