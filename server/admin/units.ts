import type { unitTree } from '../../wire/admin/units'
import { lowestUnits } from '../families/units'
import type { Answered } from '../office/operations'

export const unitAnswers: Answered<typeof unitTree> = {
  lastbmcx: { may: { column: [8103, 8104, 8105, 8125] }, read: ({ gjz }, { db }) => lowestUnits(db, gjz) },
}
