import { gt, isNull, or } from 'drizzle-orm'
import { users } from './schema'
import { today } from './time'

/** Who has not left the company. */
export const present = () => or(isNull(users.lgrq), gt(users.lgrq, today()))
