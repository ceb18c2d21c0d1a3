/** Ends an operation without any change, and answers with the code. */
export class Refusal extends Error {
  constructor(readonly code: string) {
    super(`refused: ${code}`)
  }
}

export function refuse(code = 'sb'): never {
  throw new Refusal(code)
}

/** Deletes something, unless the database knows of what still refers to it: that is refused with "sy". */
export function unlessInUse<T>(remove: () => T): T {
  return refusing('SQLITE_CONSTRAINT_FOREIGNKEY', 'sy', remove)
}

/** Saves something, unless a unique index holds its name already: that is refused with "cm". */
export function unlessTaken<T>(save: () => T, code = 'cm'): T {
  return refusing('SQLITE_CONSTRAINT_UNIQUE', code, save)
}

function refusing<T>(constraint: string, code: string, work: () => T): T {
  try {
    return work()
  } catch (error) {
    if ((error as { code?: string }).code === constraint) refuse(code)
    throw error
  }
}

/** Why a request is turned away before its operation runs. */
export class TurnedAway extends Error {
  constructor(
    readonly statusCode: 400 | 401 | 403 | 404 | 415,
    message: string,
  ) {
    super(message)
  }
}
