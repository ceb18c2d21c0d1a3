import { index, integer, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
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
  /** The last day on which the phone asked for anything */
  used: text(),
})

/** The keys that a newer sign-in has ended: their phones are warned, since it may have been somebody else's. */
export const replacedKeys = sqliteTable('replaced_keys', {
  keyHash: text().primaryKey(),
  day: text().notNull(),
})

/** The phone on which each user signed in last. It stays known when he signs out. */
export const ownPhones = sqliteTable('own_phones', {
  yhm: key()
    .primaryKey()
    .references(() => users.yhm, { onDelete: 'cascade' }),
  /** Hash of the mark that the phone has given itself */
  markHash: text().notNull(),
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

/** What the writes of the last days have answered, for the phone that never heard it and asks again. */
export const keptReplies = sqliteTable(
  'kept_replies',
  {
    /** No reference: the write may be that which deleted his account. */
    yhm: key().notNull(),
    /** The idempotency key that the phone made up, and the operation's code */
    key: text().notNull(),
    /** As JSON */
    reply: text().notNull(),
    day: text().notNull(),
  },
  (t) => [primaryKey({ columns: [t.yhm, t.key] })],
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
    /** Names of the other people whom it concerns */
    about: text().notNull().default(''),
    /** The fields that say to which record */
    fields: text().notNull(),
    /** Day and time, "2026-03-09 08:30:00" */
    rqsj: text().notNull(),
  },
  (t) => [index('operation_log_by_time').on(t.rqsj)],
)

/** The entries of the tab homes that each user may see. */
export const columnRights = sqliteTable(
  'column_rights',
  {
    yhm: key()
      .notNull()
      .references(() => users.yhm, { onDelete: 'cascade' }),
    lmid: key().notNull(),
  },
  (t) => [primaryKey({ columns: [t.yhm, t.lmid] }), index('holders_of_column').on(t.lmid)],
)

/**
 * What all records have in common that go from hand to hand: leave, purchases, claims … Each kind keeps the rest
 * in a table of its own, under the same key.
 */
export const records = sqliteTable(
  'records',
  {
    /** The database gives none a second time, so a late request can't hit the successor of a deleted record. */
    id: ownKey().primaryKey(),
    /** Name of its road */
    kind: text().notNull(),
    /** Applicant */
    sqr: key()
      .notNull()
      .references(() => users.yhm),
    /** The month in which it begins */
    riqi: text().notNull(),
    /** The station of the road at which it stands */
    state: text().notNull(),
    /** Counts how often it was sent again */
    round: integer().notNull().default(0),
    /** Advice with which it was returned */
    thyj: text().notNull().default(''),
    /** When it was filed, and when it took its last step: "2026-03-09 08:30:00" */
    filed: text().notNull(),
    moved: text().notNull(),
  },
  (t) => [
    index('records_of_applicant').on(t.sqr, t.kind, t.state),
    index('records_by_filing').on(t.sqr, t.kind, t.filed),
    index('records_by_state').on(t.kind, t.state),
    index('records_by_start').on(t.kind, t.riqi),
    index('records_by_last_step').on(t.kind, t.moved),
  ],
)

/**
 * Whose turn it is with a record, and what everybody did when it was his. An open turn is an item of the
 * person's pending list and counts on his badge.
 */
export const turns = sqliteTable(
  'turns',
  {
    id: ownKey().primaryKey(),
    record: key()
      .notNull()
      .references(() => records.id, { onDelete: 'cascade' }),
    round: integer().notNull(),
    station: text().notNull(),
    /** Type code under which the turn is counted */
    lx: text().notNull(),
    yhm: key()
      .notNull()
      .references(() => users.yhm),
    /** Empty while the turn is open */
    outcome: text({ enum: ['passed', 'returned', 'handed', 'withdrawn', 'seen', 'left', 'recalled'] }),
    /** Since when it is the person's turn, when a list first showed it to him, and when it ended */
    since: text().notNull(),
    shown: text(),
    done: text(),
  },
  (t) => [
    // Badge counts and lists are answered from this index alone, however long a person's history grows.
    index('turns_of_person').on(t.yhm, t.outcome, t.lx, t.station, t.record, t.round),
    index('turns_of_record').on(t.record, t.station),
  ],
)
