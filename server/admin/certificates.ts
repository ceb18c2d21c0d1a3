/*
 * Answers the certificate operations from one catalogue over the certificates table: adding,
 * changing and deleting are taken over as the catalogue defines them, while reading is declared
 * here, for staff.
 */
import type { certificateKinds } from '../../wire/admin/certificates'
import * as Column from '../../wire/office/columns'
import { catalogue } from '../families/catalogues/catalogue'
import { certificates } from '../families/people/staff.schema'
import type { Answered } from '../office/operations'

const kinds = catalogue(certificates, { name: '证书', column: Column.certificateSettings })

export const certificateCatalogue: Answered<typeof certificateKinds> = {
  cx: { may: 'staff', read: (_, { db }) => kinds.rows(db) },
  add: kinds.add,
  update: kinds.update,
  delete: kinds.remove,
}
