import { index, integer, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { contentTypes, savedSets } from '../../wire/messages/notices'
import { catalogueColumns } from '../families/catalogues/catalogue'
import { customerCategories } from '../families/people/customers.schema'
import { units } from '../families/people/units.schema'
import { recordKey } from '../families/road/road'
import { key } from '../office/columns'
import { records, users } from '../office/schema'

export const notices = sqliteTable('notices', {
  id: recordKey(),
  lx: text({ enum: ['khyg', 'yg', 'kh'] }).notNull(),
  nrlx: text({ enum: contentTypes }).notNull(),
  hdzt: text().notNull(),
  hdnr: text().notNull(),
})

export const documentCategories = sqliteTable('document_categories', catalogueColumns())

/** Those that pass an approver, and those of the store */
export const documents = sqliteTable(
  'documents',
  {
    id: recordKey(),
    hdzt: text().notNull(),
    lbid: key()
      .notNull()
      .references(() => documentCategories.ggid),
  },
  (t) => [index('documents_of_category').on(t.lbid)],
)

const record = () =>
  key()
    .notNull()
    .references(() => records.id, { onDelete: 'cascade' })

const user = () =>
  key()
    .notNull()
    .references(() => users.yhm, { onDelete: 'cascade' })

/** Somebody who was chosen by name: an employee perhaps under one of his units, which he may have left since. */
const chosenPerson = () => ({ yhm: user(), bmid: key().notNull() })

// The audience of a record as its author chose it. A unit or a level that can be deleted holds nobody, and just goes.

export const audienceUnits = sqliteTable(
  'audience_units',
  {
    record: record(),
    bmid: key()
      .notNull()
      .references(() => units.bmid, { onDelete: 'cascade' }),
  },
  (t) => [primaryKey({ columns: [t.record, t.bmid] })],
)

export const audienceLevels = sqliteTable(
  'audience_levels',
  {
    record: record(),
    jblb: key()
      .notNull()
      .references(() => customerCategories.ggid, { onDelete: 'cascade' }),
  },
  (t) => [primaryKey({ columns: [t.record, t.jblb] })],
)

export const audiencePeople = sqliteTable('audience_people', { record: record(), ...chosenPerson() }, (t) => [
  primaryKey({ columns: [t.record, t.yhm, t.bmid] }),
])

/** The members of the sets of employees that authors keep for their notices. */
export const savedRecipients = sqliteTable(
  'saved_recipients',
  { author: user(), lx: text({ enum: savedSets }).notNull(), ...chosenPerson() },
  (t) => [primaryKey({ columns: [t.author, t.lx, t.yhm, t.bmid] })],
)

// The migration makes the next two tables WITHOUT ROWID, which can't be said here: keep that when they change.

/**
 * Whom a published record has reached. There is no index by person: with one, each publication to thousands would
 * write to thousands of pages. For want of it `yhm` is no foreign key; no id is given out twice.
 */
export const readers = sqliteTable(
  'readers',
  {
    record: record(),
    yhm: key().notNull(),
    /** When he first opened it, "2026-03-09 08:30"; empty until then */
    ckrq: text().notNull().default(''),
    /** He has read it and was taken out of its audience since: only the view log still knows him. */
    former: integer({ mode: 'boolean' }).notNull().default(false),
  },
  (t) => [primaryKey({ columns: [t.record, t.yhm] })],
)

/** How many of his rows in `readers` a person has not opened, by type code: what his phone polls. */
export const unread = sqliteTable('unread', { yhm: user(), lx: text().notNull(), number: integer().notNull() }, (t) => [
  primaryKey({ columns: [t.yhm, t.lx] }),
])
