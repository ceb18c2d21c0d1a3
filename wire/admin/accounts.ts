import type { Outcome } from '../operation'

/** "cg" and the new password */
export type WithPassword<Refused extends string = never> = Outcome<Refused> | `cg${string}`
