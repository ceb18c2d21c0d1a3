import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { key, ownKey } from './columns'

/** Everybody who can sign in, employees and customers alike. */
export const users = sqliteTable('users', {
  /** Names the user's folders too, so the database gives none a second time. */
  yhm: ownKey().primaryKey(),
  /** Login name */
  dlm: text().notNull().unique(),
  /** Salted hash of the password */
  mm: text().notNull(),
  xm: text().notNull(),
  yhlx: text({ enum: ['yg', 'kh'] }).notNull(),
  /** Day of departure; who has left cannot sign in. */
  lgrq: text(),
})

/** The one phone on which each user is signed in. A new sign-in takes the row over. */
export const sessions = sqliteTable('sessions', {
  yhm: key()
    .primaryKey()
    .references(() => users.yhm, { onDelete: 'cascade' }),
  /** Hash of the key that the phone sends, so that a copy of the database opens no session. */
  keyHash: text().notNull().unique(),
  /** Push client id of the phone */
  cid: text().notNull(),
  since: text().notNull(),
})

/** Messages that wait for a user's phone to ask for them. */
export const messages = sqliteTable(
  'messages',
  {
    id: ownKey().primaryKey(),
    yhm: key()
      .notNull()
      .references(() => users.yhm, { onDelete: 'cascade' }),
    nr: text().notNull(),
  },
  (t) => [index('messages_of_user').on(t.yhm)],
)

/** Who did what and when. Names are kept as they were, whatever becomes of the account. */
export const operationLog = sqliteTable(
  'operation_log',
  {
    id: integer().primaryKey({ autoIncrement: true }),
    yhm: key(),
    xm: text().notNull(),
    /** What was done, in words */
    cz: text().notNull(),
    /** The fields that say to which record */
    fields: text().notNull(),
    /** Day and time, "2026-03-09 08:30:00" */
    rqsj: text().notNull(),
  },
  (t) => [index('operation_log_by_time').on(t.rqsj)],
)
