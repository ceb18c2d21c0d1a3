/*
 * Inserts four document categories, numbered from 1 in the order they are listed.
 */
import { documentCategories } from '../messages/schema'
import type { Database } from '../office/database'

export function addDocumentCategories(db: Database) {
  db.insert(documentCategories)
    .values(['规章制度', '人事任免', '会议纪要', '对外函件'].map((mc, index) => ({ mc, sx: index + 1 })))
    .run()
}
