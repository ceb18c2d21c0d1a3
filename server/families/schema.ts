import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { key, ownKey } from '../office/columns'
import { users } from '../office/schema'

/**
 * Whose turn it is with a request, and what everybody did when it was his. An open turn is an item of the
 * person's pending list and counts on his badge; a request travels from turn to turn.
 */
export const turns = sqliteTable(
  'turns',
  {
    id: ownKey().primaryKey(),
    /** Type code under which the turn is counted; it also tells the kind of request */
    lx: text().notNull(),
    request: key().notNull(),
    yhm: key()
      .notNull()
      .references(() => users.yhm),
    /** Level of the approval, from 1 */
    level: integer().notNull().default(1),
    /** Empty while the turn is open */
    outcome: text({ enum: ['passed', 'returned', 'seen'] }),
    /** Since when it is the person's turn, and when he acted */
    since: text().notNull(),
    done: text(),
  },
  (t) => [
    // Badge counts and lists are answered from this index alone, however long a person's history grows.
    index('turns_of_person').on(t.yhm, t.outcome, t.lx, t.request),
    index('turns_of_request').on(t.lx, t.request, t.level),
  ],
)
