/*
 * Lists the stored documents one category at a time, and gives a row its note and its pictures.
 */
import type { StoreDocument } from '../../wire/messages/documents'
import { read } from '../app/backend'
import { byCategory } from './categories'

export const storedByCategory = () => byCategory((lbid) => read('gw/gwwjx', 'allgwfbcx', { lbid }))

export const noteOf = ({ fbrxm, fbrq }: StoreDocument) => `${fbrxm}-${fbrq}`
/**
 * `yhm` carries the category here, where a notice's pictures have a month.
 */
export const picturesOf = ({ lbid, fjstr }: StoreDocument) => ({ mlstr: 'gwfj' as const, yhm: lbid, fj: fjstr })
