import { index, integer, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { heldCertificate, ownDetails, staff } from '../families/people/staff.schema'
import { key } from '../office/columns'

/** The details that each employee submitted last, and what became of them. */
export const submittedDetails = sqliteTable(
  'submitted_details',
  {
    yhm: key()
      .primaryKey()
      .references(() => staff.yhm, { onDelete: 'cascade' }),
    ...ownDetails,
    /** "0" waits for review, "1" passed, "2" returned */
    sfsp: text({ enum: ['0', '1', '2'] })
      .notNull()
      .default('0'),
    /** Counts the employee's submissions */
    round: integer().notNull().default(1),
    /** He left his telephone number as it was. */
    keepsNumber: integer({ mode: 'boolean' }).notNull().default(false),
    /** He has seen the result. */
    seen: integer({ mode: 'boolean' }).notNull().default(false),
    /** Times of submission and of review, "2026-03-09 08:30" */
    xgtjrq: text().notNull(),
    shtjrq: text().notNull().default(''),
    /** Advice given with a return */
    shyj: text().notNull().default(''),
  },
  (t) => [index('submitted_details_by_state').on(t.sfsp)],
)

/** The certificates that belong to submitted details. */
export const submittedCertificates = sqliteTable(
  'submitted_certificates',
  {
    yhm: key()
      .notNull()
      .references(() => submittedDetails.yhm, { onDelete: 'cascade' }),
    ...heldCertificate,
  },
  (t) => [primaryKey({ columns: [t.yhm, t.zsid] }), index('submitters_of_certificate').on(t.zsid)],
)
