import * as Column from '../../wire/office/columns'
import { entriesOf, tabNames, tabs } from '../../wire/office/entries'
import { reading, type Reading } from './reading'

/** What the server offers to choose from. It may be nothing, and then the user must learn why and who can help. */
export interface Offer<Row> extends Reading<Row[]> {
  /** Said in place of an empty offer: as a rule `notSet`, `noHolder`, `noManager` or `noLeader` */
  readonly empty: string
}

export const offer = <Row>(read: () => Promise<Row[]>, empty: string): Offer<Row> =>
  Object.assign(reading(read), { empty })

/** The way to the entry that a column opens, as in “系统 › 印章类别” */
export function wayTo(column: number): string {
  const [way] = tabs.flatMap((tab) =>
    entriesOf(tab)
      .filter(({ lmid }) => lmid === column)
      .map(({ title }) => `“${tabNames[tab]} › ${title.replaceAll(' ', '')}”`),
  )
  return way!
}

/** For what is kept on a screen of its own, which the column `setUnder` opens. */
export const notSet = (what: string, setUnder: number) => `没有可选的${what}，请管理员在${wayTo(setUnder)}中设置`

/** For people whom no screen appoints: they are the holders of the column on whose screen they act. */
export const noHolder = (role: string, column: number) =>
  `没有可选的${role}，请管理员在${wayTo(Column.administrators)}中为其开通${wayTo(column)}的权限`

export const noManager = notSet('部门经理', Column.administrators)

/** Where who supervises a unit stands in, as he must for its manager's own records */
export const noManagerOrSupervisor = `${noManager}，或在${wayTo(Column.supervisionSettings)}中指定本部门的主管`

const leaderSettings = {
  qj: Column.leaveLeaderSettings,
  bq: Column.explanationLeaderSettings,
  jb: Column.overtimeLeaderSettings,
  bx: Column.claimLeaderSettings,
  yz: Column.sealLeaderSettings,
}

/** For the leaders in charge of a kind of request */
export const noLeader = (lx: keyof typeof leaderSettings) => notSet('主管领导', leaderSettings[lx])
