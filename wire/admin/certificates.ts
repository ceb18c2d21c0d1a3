import { catalogueOf } from './catalogue'

/** The kinds of certificates that employees can hold. */
export const certificateKinds = catalogueOf()
