/*
 * Takes a new portrait from an employee and swaps it for the old one. The handler checks the
 * sender and the format, and `replacePortrait` writes the file among the arrivals, changes the
 * rows, moves the file into the store and only then deletes the old file.
 */
import { eq } from 'drizzle-orm'
import type { FastifyInstance } from 'fastify'
import { rm, writeFile } from 'node:fs/promises'
import { portraitEndpoint, unpacked } from '../../wire/attachments/portraits'
import { staff } from '../families/people/staff.schema'
import { pictures } from '../families/pictures/schema'
import type { Office } from '../office/office'
import { Refusal, refuse, TurnedAway } from '../office/refusals'
import { type Caller, keyOf } from '../office/sessions'
import { timestamp } from '../office/time'
import { ensureRoom, keep, newArrival, newName, pathOf } from './files'
import { formatOf } from './formats'

/** The address at which an employee replaces his portrait. Its picture travels inside a field. */
export async function takePortraits(server: FastifyInstance, office: Office) {
  server.post<{ Body?: { data?: unknown } }>(`/${portraitEndpoint}`, async (request) => {
    const key = keyOf(request)
    const caller = office.sessions.signedIn(key)
    const { img, czbz, yhm } = unpacked(String(request.body?.data))
    if (czbz !== 'gxtx' || typeof img !== 'string') throw new TurnedAway(400, 'no portrait in the form')
    // The form repeats the key of the session in `yhm`, and it must be the one that the request
    // itself carries.
    if (yhm !== key || caller.yhlx !== 'yg') throw new TurnedAway(403, 'no portrait of the caller')
    // Cuts off a beginning like `data:image/jpeg;base64,`. Without a comma `indexOf` gives -1, and
    // the whole text is decoded.
    const picture = Buffer.from(img.slice(img.indexOf(',') + 1), 'base64')
    try {
      return formatOf(picture) === 'jpg' ? `cg${await replacePortrait(office, caller, picture)}` : refuse()
    } catch (error) {
      // Every refusal gets the same answer here, a full disk as well as a wrong format.
      if (error instanceof Refusal) return 'sb'
      throw error
    }
  })
}

/** Stores a JPEG as the employee's portrait and returns its name. The old one goes once the new one is safe. */
export async function replacePortrait(office: Office, caller: Pick<Caller, 'yhm' | 'xm'>, picture: Buffer) {
  const { db } = office
  const { yhm } = caller
  const ygzp = newName()
  const fj = `${ygzp}.jpg`
  const arriving = newArrival(office)
  try {
    await ensureRoom(office.folder)
    // Flushed to the disk before the rename in `keep`, so that the new name can't come to stand
    // for a half-written file.
    await writeFile(arriving, picture, { flush: true })
    const old = office.record(caller, '更换头像', { fj }, () => {
      // Read before the update, or the deletion below would hit the new picture's row.
      const before = db.select({ ygzp: staff.ygzp }).from(staff).where(eq(staff.yhm, yhm)).get()!
      db.update(staff).set({ ygzp }).where(eq(staff.yhm, yhm)).run()
      db.insert(pictures).values({ fj, mlstr: 'ygzp', subFolder: '.', yhm, rqsj: timestamp() }).run()
      keep(office, arriving, fj)
      return db
        .delete(pictures)
        .where(eq(pictures.fj, `${before.ygzp}.jpg`))
        .returning()
        .get()
    })
    // Without a row for the old portrait there is nothing to delete.
    if (old) await rm(pathOf(office, old.fj), { force: true })
    return ygzp
  } finally {
    await rm(arriving, { force: true })
  }
}
