import { matching } from '../operation'

/** Start or end of a request: "2026年03月09日 08:30". */
export const requestTime = matching(/^\d{4}年(0[1-9]|1[0-2])月(0[1-9]|[12]\d|3[01])日 ([01]\d|2[0-3]):[0-5]\d$/)

/** The month in which a request time lies: "2026-03". */
export const monthOf = (time: string) => `${time.slice(0, 4)}-${time.slice(5, 7)}`
