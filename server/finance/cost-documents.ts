import { attached, attachOne, detach } from '../families/pictures/pictures'
import type { UploadEndpoint } from '../families/pictures/uploads'
import type { Call } from '../office/operations'
import { refuse, TurnedAway } from '../office/refusals'
import { holdsColumn } from '../office/rights'
import { queryColumn } from './cost-lists'
import { branchOf, road, withClerk } from './cost-road'

/** Lists a record's documents: for its people, its branch company's clerk, and the holders of the query. */
export const documentsOfRecord = {
  may({ ggid }: { ggid: string }, call: Call) {
    const { db, caller } = call
    if (holdsColumn(db, caller.yhm, queryColumn) || road.involves(call, ggid)) return true
    const record = road.get(db, ggid)
    return !!record && branchOf(db, record.fgsid).lrr === caller.yhm
  },
  read: ({ ggid }: { ggid: string }, { db }: Call) => attached(db, ggid, 'cbfj').map((fj) => ({ fj })),
}

/** Stores and deletes the documents of a record, for as long as its clerk has it. */
export const costDocuments: UploadEndpoint = {
  addCode: 'addfj',
  deleteCode: 'deletefj',
  place: ({ yhm }) => ({ mlstr: 'cbfj', subFolder: yhm }),
  file(call, { ggid = '', yhm: month }, fj) {
    if (road.held(call, ggid, withClerk).riqi !== month) refuse()
    attachOne(call.db, ggid, 'cbfj', fj)
  },
  release({ db, caller }, fj) {
    const record = road.get(db, detach(db, fj) ?? '')
    if (record?.sqr !== caller.yhm || !withClerk.includes(record.state)) {
      throw new TurnedAway(403, 'the document belongs to no record in the hands of the caller')
    }
  },
}
