import { actor, asks, keyList, type Outcome } from '../operation'
import type { StaffOption } from './staff'

/** The two operations with which a set of approvers is kept, under whatever codes an endpoint has for them. */
export const getApprovers = asks({}).gives<StaffOption[]>()
/** `yhmstr` is the whole new set, in its order. "zj": the caller made the account of one whom he adds. */
export const setApprovers = asks({ dlyhm: actor, yhmstr: keyList }).gives<Outcome<'zj'>>()
