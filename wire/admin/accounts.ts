import { matching, optional, type Outcome } from '../operation'

/**
 * Sent with a new account, and the same again when the answer got lost. The server then knows its own work, and
 * tells the first password once more in place of "cm".
 */
export const attempt = optional(matching(/^\d{1,15}$/))

/** "cg" and the new password */
export type WithPassword<Refused extends string = never> = Outcome<Refused> | `cg${string}`
