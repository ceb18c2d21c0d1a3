/**
 * How the phone and the server agree on an operation: which fields travel and what comes back.
 * The phone uses these declarations as types only; the server also checks each request against them.
 */

/** What one form field may hold. Every value travels as text. */
export interface Field<T extends string = string> {
  accepts(value: string): boolean
  /** The field carries the key of the person who acts: it must be the caller's own. */
  actor?: boolean
  /** The field holds keys of records, which the operation log keeps. */
  names?: 'records'
  /** The field may be left out. */
  optional?: boolean
  /** For the compiler only: the texts that the field may hold */
  readonly values?: T
}

export type Fields = Record<string, Field>

export interface Operation<F extends Fields = Fields, R = unknown> {
  fields: F
  /** For the compiler only */
  readonly reply?: R
}

export type Endpoint = Record<string, Operation>

/** The fields of an operation as the server's handler receives them. */
export type Received<O extends Operation> =
  O extends Operation<infer F>
    ? { [K in keyof F as F[K] extends { optional: true } ? never : K]: Value<F[K]> } & {
        [K in keyof F as F[K] extends { optional: true } ? K : never]?: Value<F[K]>
      }
    : never

/** The fields of an operation as the phone may give them: numbers and flags go out as their text. */
export type Sent<O extends Operation> = {
  [K in keyof Received<O>]: string extends Received<O>[K] ? string | number : Received<O>[K]
}

export type Reply<O extends Operation> = O extends Operation<Fields, infer R> ? R : never

type Value<F extends Field> = F extends Field<infer T> ? T : never

/** Declares an operation: `asks({ yhm: key }).gives<LeaveRequest[]>()`. */
export function asks<F extends Fields>(fields: F) {
  return { gives: <R>(): Operation<F, R> => ({ fields }) }
}

export const matching = (pattern: RegExp): Field => ({ accepts: (value) => pattern.test(value) })
const naming = (pattern: RegExp): Field => ({ ...matching(pattern), names: 'records' })

/** Any text, also the empty one */
export const text: Field = { accepts: () => true }
export const filled: Field = { accepts: (value) => value !== '' }
/** How many characters a person may write into a field, on the phone and here */
export const longestText = 500
/** A text of so many characters at most, also the empty one */
export const upTo = (most: number): Field => ({ accepts: (value) => [...value].length <= most })
/** Stands for a line break in a text that travels on one line */
export const lineBreak = '#123000#'
/** A text of several lines, in which each `lineBreak` counts as one character */
export const linesUpTo = (most: number): Field => ({
  accepts: (value) => upTo(most).accepts(value.replaceAll(lineBreak, '\n')),
})
/** What a person may write, or leave empty */
export const remark = linesUpTo(longestText)
/** What a person has written: a reason, a return advice */
export const written: Field = { accepts: (value) => value.trim() !== '' && remark.accepts(value) }
/** A number from the phone's own keys, as it was typed: "2", "0.5", ".5". */
export const typedNumber = matching(/^(?=.{1,12}$)(\d+\.?\d*|\.\d+)$/)
/** A place in an order, or a count */
export const wholeNumber = matching(/^\d{1,9}$/)
/** Without zeros in front: the database would take "07" for 7, and a comparison of texts would not. */
const oneKey = '(0|[1-9]\\d{0,14})'
/** The key of a record or the id of a user. */
export const key = naming(RegExp(`^${oneKey}$`))
/** A key, or the empty text when there is none yet. */
export const keyOrNone = naming(RegExp(`^${oneKey}?$`))
/** Keys joined by ",", the empty text for none. */
export const keyList = naming(RegExp(`^(${oneKey}(,${oneKey})*)?$`))
/** The key that the server issued to the acting user at sign-in. */
export const actor = { accepts: (value: string) => value !== '', actor: true } satisfies Field

export const year = matching(/^\d{4}$/)
/** Year and month: "2026-03". */
export const month = matching(/^\d{4}-(0[1-9]|1[0-2])$/)
/** Year, month and day: "2026-03-09". */
export const day = dated(/^\d{4}-\d{2}-\d{2}$/)

/** A text of the pattern whose first three numbers are year, month and day of a day that exists. */
export function dated(pattern: RegExp): Field {
  return {
    accepts(value) {
      if (!pattern.test(value)) return false
      const [year, month, day] = value.match(/\d+/g)!.map(Number)
      const date = new Date(year, month - 1, day)
      return date.getFullYear() === year && date.getMonth() === month - 1
    },
  }
}

export function oneOf<const T extends string>(...values: T[]): Field<T> {
  return { accepts: (value) => (values as string[]).includes(value) }
}

export function optional<F extends Field>(field: F): F & { optional: true } {
  return { ...field, optional: true }
}

/** What a write answers: "cg" when it is done, "sb" when it was refused, or a code that says why it was. */
export type Outcome<Refused extends string = never> = 'cg' | 'sb' | Refused
