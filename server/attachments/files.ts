import type { FastifyRequest } from 'fastify'
import { randomBytes } from 'node:crypto'
import { closeSync, fsyncSync, mkdirSync, openSync, renameSync, rmSync } from 'node:fs'
import { open, statfs, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import type { Form } from '../families/pictures/uploads'
import { log } from '../office/log'
import type { Office } from '../office/office'
import { refuse, TurnedAway } from '../office/refusals'

/** How much of an upload is read: 10 MB of one picture, and a few short fields. */
export const limits = { fileSize: 10 * 1024 * 1024, files: 1, fields: 20, fieldSize: 10_000 }

/** Pictures leave so much of the disk free, so that records can still be written. */
const reserve = 1024 ** 3

const storeOf = (office: Office) => join(office.folder, 'pictures')
const arrivalsOf = (office: Office) => join(office.folder, 'arriving')

export const pathOf = (office: Office, fj: string) => join(storeOf(office), fj)

/** Can't be guessed: who knows a picture's address may look at it. */
export const newName = () => randomBytes(15).toString('base64url')

export function openStore(office: Office) {
  mkdirSync(storeOf(office), { recursive: true })
  // What was arriving when the server last stopped never got its answer.
  rmSync(arrivalsOf(office), { recursive: true, force: true })
  mkdirSync(arrivalsOf(office))
}

/** Where a picture stays until it is known to be whole and a picture. */
export const newArrival = (office: Office) => join(arrivalsOf(office), newName())

/** Reads the form of an upload, and its picture into a file. What goes beyond 10 MB is skipped. */
export async function receive(request: FastifyRequest, path: string): Promise<{ form: Form; isWhole: boolean }> {
  if (!/^multipart\/form-data\s*;.*boundary=/i.test(request.headers['content-type'] ?? '')) {
    throw new TurnedAway(415, 'no form with a picture')
  }
  await ensureRoom(dirname(path))
  const form: Form = {}
  let isWhole: boolean | undefined
  const file = await open(path, 'wx')
  try {
    for await (const part of request.parts()) {
      if (part.type === 'field') {
        form[part.fieldname] = String(part.value)
      } else {
        await writeFile(file, part.file)
        await file.sync()
        isWhole = !part.file.truncated
      }
    }
  } finally {
    await file.close()
  }
  if (isWhole === undefined) throw new TurnedAway(400, 'no picture in the form')
  return { form, isWhole }
}

/** Refuses a picture while the disk of the folder is nearly full. */
export async function ensureRoom(folder: string) {
  const { bavail, bsize } = await statfs(folder)
  const free = bavail * bsize
  if (free >= reserve) return
  log.error({ free }, 'no room for pictures')
  refuse('kjbz')
}

/** Takes an arrived picture into the store, where it stays even after a power cut. */
export function keep(office: Office, arriving: string, fj: string) {
  renameSync(arriving, pathOf(office, fj))
  const folder = openSync(storeOf(office), 'r')
  fsyncSync(folder)
  closeSync(folder)
}
