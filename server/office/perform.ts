/*
 * Takes a sent form to its answer: finds the operation, then the caller, checks the fields, looks
 * for an earlier reply, checks the rights and does the work. A `Refusal` becomes an ordinary reply
 * made of its code, while `TurnedAway` is thrown on with its status. Operations for anyone branch
 * off before the sign-in and have neither a caller nor kept replies.
 */
import { endpoints } from '../../wire/endpoints'
import type { Operation } from '../../wire/operation'
import { ownConnection } from './connection'
import type { Office } from './office'
import type { Answer, Call, May } from './operations'
import { Refusal, TurnedAway } from './refusals'
import { repliesTo } from './replies'
import { holdsColumn } from './rights'

export type Form = Record<string, string | string[] | undefined>

/** Answers the form that was sent to an endpoint with the key of a sign-in. */
export async function perform(
  office: Office,
  path: string,
  form: Form,
  key: string,
  connection = ownConnection,
  idempotencyKey?: string,
): Promise<unknown> {
  // A missing code becomes "undefined" and a repeated one "sptg,sptg"; neither is in the table, so
  // both end in 404.
  const czbz = String(form.czbz)
  const operation = find(endpoints, path, czbz) as Operation | undefined
  if (!operation) throw new TurnedAway(404, `no operation ${path} ${czbz}`)
  const answer = find(office.modules.answers, path, czbz) as Answer<Operation>

  const { db } = office
  try {
    if (answer.may === 'anyone') return await answer.run(check(operation, form, key), { office, db, connection })
    // Stands before the check of the fields, so that a stranger hears 401 whatever his form lacks.
    const caller = office.sessions.signedIn(key)
    const fields = check(operation, form, key)
    const { earlier, keep } = repliesTo(db, caller.yhm, czbz, idempotencyKey)
    // Before the rights: the write itself may have taken them away.
    const heard = earlier()
    if (heard !== undefined) return heard
    const call = { office, db, caller, connection, idempotencyKey, keep }
    if (!mayCall(answer.may, fields, call)) throw new TurnedAway(403, `${caller.yhm} may not call ${path} ${czbz}`)
    if ('read' in answer) return answer.read(fields, call)
    // Without the await, a refusal in waiting work would bypass the catch below.
    if ('run' in answer) return await answer.run(fields, call)
    // The reply is kept inside the transaction of the write, so both stay or neither does. A
    // refusal thrown in `write` undoes them together with the log line.
    return office.record(caller, answer.log, subject(operation, fields), () => keep(answer.write(fields, call)))
  } catch (error) {
    if (error instanceof Refusal) return error.code
    throw error
  }
}

/**
 * Looks at own properties alone, as "constructor" or "__proto__" would otherwise be found on any
 * object.
 */
function find(table: Record<string, Record<string, unknown>>, path: string, czbz: string): unknown {
  return Object.hasOwn(table, path) && Object.hasOwn(table[path], czbz) ? table[path][czbz] : undefined
}

/** The operation's fields, each present and of the expected form. */
function check(operation: Operation, form: Form, key: string): Record<string, string> {
  const fields: Record<string, string> = {}
  // Goes by the operation's fields, not the form's, so whatever else was sent never reaches the
  // operation.
  for (const name in operation.fields) {
    const field = operation.fields[name]
    const value = form[name]
    if (value === undefined && field.optional) continue
    // A field sent twice arrives as an array and is turned away here as well.
    if (typeof value !== 'string') throw new TurnedAway(400, `field ${name} is missing`)
    if (!field.accepts(value)) throw new TurnedAway(400, `field ${name} has no valid value`)
    if (field.actor && value !== key) throw new TurnedAway(403, `field ${name} names another user than the caller`)
    fields[name] = value
  }
  return fields
}

function mayCall(may: May<Operation>, fields: Record<string, string>, call: Call): boolean {
  const { db, caller } = call
  if (may === 'signed-in') return true
  if (typeof may === 'object' && 'anyUser' in may) return fields[may.anyUser as string] === caller.yhm
  // The rules above also admit customers; those below are for employees, so the order matters.
  if (caller.yhlx !== 'yg') return false
  if (may === 'staff') return true
  if (typeof may === 'function') return may(fields, call)
  if ('column' in may) return holdsColumn(db, caller.yhm, may.column)
  if (fields[may.user as string] === caller.yhm) return true
  return may.orColumn !== undefined && holdsColumn(db, caller.yhm, may.orColumn)
}

/** What the operation log keeps of the fields: the keys that name records, each once, never texts or secrets. */
function subject(operation: Operation, fields: Record<string, string>) {
  // Keys sent as "3,3,5" are logged as "3,5".
  const naming = Object.entries(fields).filter(([name]) => operation.fields[name].names === 'records')
  return Object.fromEntries(naming.map(([name, keys]) => [name, [...new Set(keys.split(','))].join()]))
}
