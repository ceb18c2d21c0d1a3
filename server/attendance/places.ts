/*
 * Keeps the common positions and answers what the map needs. Staff may read the positions, the map
 * settings and the address at a point, while adding and deleting ask for the right to the
 * commonPositions column. The list and positionsOf share one prepared query, ordered by id.
 */
import { asc } from 'drizzle-orm'
import { type CommonPosition, type places, placeText } from '../../wire/attendance/places'
import * as Column from '../../wire/office/columns'
import { deleteForGood, freshKey } from '../families/catalogues/keys'
import { type Database, prepared } from '../office/database'
import type { Answered } from '../office/operations'
import { unlessTaken } from '../office/refusals'
import { settings } from '../office/settings'
import { findAddress } from './geocoder'
import { commonPositions } from './schema'

const allPositions = prepared((db) => db.select().from(commonPositions).orderBy(asc(commonPositions.id)))

/**
 * dzmc is the text to show: a position without an address goes by its bare name.
 */
export const positionsOf = (db: Database): CommonPosition[] =>
  allPositions(db)
    .all()
    .map((position) => ({ ...position, dzmc: position.dz ? placeText(position) : position.mc }))

const may = { column: Column.commonPositions }

export const placeAnswers: Answered<typeof places> = {
  getcydz: { may: 'staff', read: (_, { db }) => positionsOf(db) },
  setcydz: {
    may,
    log: '添加常用位置',
    write({ mc, dz, jd, wd }, { db }) {
      // Trimming comes before the insert, so that "仓库 " and "仓库" clash in the unique index on name
      // and address. A second index does the same for the point.
      const position = { id: freshKey(db, commonPositions.id), mc: mc.trim(), dz: dz.trim(), jd, wd }
      unlessTaken(() => db.insert(commonPositions).values(position).run())
      return 'cg'
    },
  },
  deletecydz: {
    may,
    log: '删除常用位置',
    write({ id }, { db }) {
      deleteForGood(db, commonPositions.id, id)
      return 'cg'
    },
  },
  getmap: {
    may: 'staff',
    // The answer names its settings one by one, which keeps the geocoder's key on the server.
    read: () => ({ tiles: settings.tiles, tileSystem: settings.tileSystem, company: settings.company }),
  },
  getaddress: { may: 'staff', run: findAddress },
}
