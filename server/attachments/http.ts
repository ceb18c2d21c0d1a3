/*
 * Registers the addresses at which pictures are uploaded, deleted and looked at. An upload is
 * first read into a file among the arrivals. Then its fields, rights and content are checked, and
 * finally its row is written and the file moved into the store. Deleting goes the other way round:
 * the rows go first, the file last. Both name their place through the same form fields, while
 * looking at a picture needs no sign-in, only a path that matches a row.
 */
import multipart from '@fastify/multipart'
import { eq } from 'drizzle-orm'
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import { open, readFile, rm } from 'node:fs/promises'
import { basename, dirname, extname } from 'node:path'
import type { PictureFolder, RecordFolder } from '../../wire/attachments/pictures'
import { findPicture, isFiled } from '../families/pictures/pictures'
import { pictures } from '../families/pictures/schema'
import type { Form, Place, UploadEndpoint } from '../families/pictures/uploads'
import { log } from '../office/log'
import type { Office } from '../office/office'
import { Refusal, refuse, TurnedAway } from '../office/refusals'
import { type Caller, keyOf } from '../office/sessions'
import { timestamp } from '../office/time'
import { keep, limits, newArrival, newName, openStore, pathOf, receive } from './files'
import { folders, keeps, mayStore, recordFolders } from './folders'
import { contentTypes, type Format, formatOf } from './formats'
import { setPictures } from './schema'
import { addToSet } from './sets'

/**
 * An address serves both operations: POST adds and GET deletes. The form's `czbz` must also be the
 * code of that operation, or `placeFor` answers 404.
 */
const endpoints: Record<string, UploadEndpoint> = {
  uploadfileggx: {
    addCode: 'addfj',
    deleteCode: 'deletefj',
    // `mlstr` comes from the form, so only own keys count: a name like `constructor` would
    // otherwise find something inherited.
    place: ({ mlstr, yhm }) =>
      Object.hasOwn(recordFolders, mlstr) ? { mlstr: mlstr as RecordFolder, subFolder: yhm } : undefined,
  },
  'xt/uploadfilex': {
    addCode: 'addgrfj',
    deleteCode: 'deletegrfj',
    place: ({ yhm }) => ({ mlstr: 'ygfj', subFolder: yhm }),
    file: ({ db }, form, fj) => addToSet(db, form, fj),
  },
}

/** Storing and deleting pictures, also at other areas' endpoints, and the folders in which phones look at them. */
export const servePictures = (more: typeof endpoints) => async (server: FastifyInstance, office: Office) => {
  // This empties the folder of arrivals, so it has to run before the first upload can be writing
  // there.
  openStore(office)
  // A picture that is too big is cut off instead of raising an error. `receive` then reports it as
  // not whole, and `add` can answer with a code of its own.
  await server.register(multipart, { limits, throwFileSizeLimit: false })
  for (const [path, endpoint] of Object.entries({ ...endpoints, ...more })) {
    server.post(`/App_ashx/${path}.ashx`, (request) => add(office, endpoint, request))
    server.get(`/App_ashx/${path}.ashx`, (request) => remove(office, endpoint, request))
  }
  for (const mlstr of Object.keys(folders) as PictureFolder[]) {
    server.get(`/${mlstr}/*`, (request, reply) => show(office, mlstr, request, reply))
  }
}

/** Stores the picture of a form, whole or not at all, and answers with its name. */
async function add(office: Office, endpoint: UploadEndpoint, request: FastifyRequest): Promise<string> {
  const caller = office.sessions.signedIn(keyOf(request))
  const arriving = newArrival(office)
  try {
    // Fields may follow the picture, so the whole form is read before the place can be checked.
    const { form, isWhole } = await receive(request, arriving)
    const place = placeFor(office, endpoint, endpoint.addCode, form, caller)
    if (!isWhole) refuse('dy10')
    const format = formatOf(await readFile(arriving)) ?? refuse('ftp')
    const fj = `${newName()}.${format}`
    // The move into the store comes last: if the insert or `file` throws, the picture still lies
    // among the arrivals, where the `finally` below deletes it.
    office.record(caller, '上传图片', { ...place, fj }, () => {
      office.db
        .insert(pictures)
        .values({ fj, ...place, yhm: caller.yhm, rqsj: timestamp() })
        .run()
      endpoint.file?.({ office, db: office.db, caller }, form, fj)
      keep(office, arriving, fj)
    })
    return fj
  } catch (error) {
    if (error instanceof Refusal) return error.code
    // Errors with a status go on to the server, while a refusal is an ordinary answer whose text
    // is the code.
    if ((error as { statusCode?: number }).statusCode) throw error
    log.error(error, 'no picture stored')
    return 'sb'
  } finally {
    // After `keep` nothing lies here any more, which `force` tolerates.
    await rm(arriving, { force: true })
    // A phone reads the answer only after it could send everything.
    request.raw.resume()
  }
}

/** Deletes a picture that the caller stored, or whose folder he keeps, unless a filed record needs it. */
async function remove(office: Office, endpoint: UploadEndpoint, request: FastifyRequest): Promise<string> {
  const caller = office.sessions.signedIn(keyOf(request))
  const form = request.query as Form
  const place = placeFor(office, endpoint, endpoint.deleteCode, form, caller)
  const { mlstr, subFolder } = place
  const fj = String(form.imagePath)
  office.record(caller, '删除图片', { ...place, fj }, () => {
    const { db } = office
    const picture = findPicture(db, mlstr, subFolder, fj)
    if (!picture) throw new TurnedAway(404, 'no such picture')
    const isHis = picture.yhm === caller.yhm || keeps(db, caller, place)
    if (endpoint.release) endpoint.release({ office, db, caller }, fj)
    else if (!isHis) throw new TurnedAway(403, 'stored by somebody else')
    // Asked after `release`, so that whatever it changed in the database already counts.
    if (isFiled(db, fj)) throw new TurnedAway(403, 'the picture belongs to a filed record')
    db.delete(setPictures).where(eq(setPictures.fj, fj)).run()
    db.delete(pictures).where(eq(pictures.fj, fj)).run()
  })
  // A stop before this line leaves a file without a row, which no address shows. The other order
  // could leave a row without its file.
  await rm(pathOf(office, fj), { force: true })
  return 'cg'
}

async function show(office: Office, mlstr: PictureFolder, request: FastifyRequest, reply: FastifyReply) {
  const path = (request.params as { '*': string })['*']
  // The last slash divides sub-folder and name. For `/ygzp/a.jpg` the path is `a.jpg` and
  // `dirname` gives `.`, just the sub-folder under which portraits are recorded.
  const picture = findPicture(office.db, mlstr, dirname(path), basename(path))
  if (!picture) throw new TurnedAway(404, 'no such picture')
  const file = await open(pathOf(office, picture.fj))
  return reply
    .headers({
      'content-type': contentTypes[extname(picture.fj).slice(1) as Format],
      'content-length': (await file.stat()).size,
      // A name never gets another picture.
      'cache-control': 'private, max-age=31536000, immutable',
      'content-security-policy': "default-src 'none'; sandbox",
    })
    .send(file.createReadStream())
}

/** The place that the form names, if the caller may store pictures there. */
function placeFor(office: Office, endpoint: UploadEndpoint, czbz: string, form: Form, caller: Caller): Place {
  if (form.czbz !== czbz) throw new TurnedAway(404, `no operation ${form.czbz}`)
  const place = endpoint.place(form)
  if (!place || !mayStore(office.db, caller, place)) throw new TurnedAway(403, 'no folder of the caller')
  return place
}
