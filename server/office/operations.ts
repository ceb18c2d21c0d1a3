import type { Endpoint, Operation, Received, Reply } from '../../wire/operation'
import type { Connection } from './connection'
import type { Database } from './database'
import type { Office } from './office'
import type { Caller } from './sessions'

/** What an operation works with, beside the fields sent. */
export interface Call {
  office: Office
  db: Database
  caller: Caller
}

/** Work that waits also knows the way by which its request came. */
export interface WaitingCall extends Call {
  connection: Connection
  /** What marks the request and its repeats, where the phone has marked it */
  idempotencyKey?: string
  /** Keeps the reply for a repeat of the request, within `record`. Never one that holds a password. */
  keep<Reply>(reply: Reply): Reply
}

/**
 * Who may call an operation. There is no default: an operation can't be answered without saying so.
 * - 'anyone': also who is not signed in
 * - 'signed-in': employees and customers
 * - `anyUser`: the employee or customer whose id the field names
 *
 * All others are for employees alone:
 * - 'staff': every employee
 * - `column`: who may see one of these entries of the tab homes, by their `lmid`
 * - `user`: the user whose id the field names, or who holds such a column
 * - a function, where it depends on what is asked for
 */
export type May<O extends Operation> =
  | 'signed-in'
  | { anyUser: keyof Received<O> }
  | 'staff'
  | { column: number | number[] }
  | { user: keyof Received<O>; orColumn?: number | number[] }
  | ((fields: Received<O>, call: Call) => boolean)

/** A refused operation ends in `refuse`, so that nothing of it stays. */
type Done<O extends Operation> = Exclude<Reply<O>, 'sb'>

/**
 * How the server answers an operation: `read` changes nothing but what the caller has yet to see; `write` runs
 * in one transaction with its line in the operation log, and once however often a phone repeats it;
 * `run` is for work that waits (a slow hash) and writes
 * through `record`.
 */
export type Answer<O extends Operation> =
  | {
      may: 'anyone'
      run: (fields: Received<O>, call: Omit<WaitingCall, 'caller' | 'keep'>) => Done<O> | Promise<Done<O>>
    }
  | { may: May<O>; read: (fields: Received<O>, call: Call) => Done<O> }
  | { may: May<O>; log: string; write: (fields: Received<O>, call: Call) => Done<O> }
  | { may: May<O>; run: (fields: Received<O>, call: WaitingCall) => Done<O> | Promise<Done<O>> }

export type Answered<E extends Endpoint> = { [K in keyof E]: Answer<E[K]> }
