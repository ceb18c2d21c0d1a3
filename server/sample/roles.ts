import * as Column from '../../wire/office/columns'
import { entriesOf } from '../../wire/office/entries'
import { type Level, planKind, planKinds, type PlanScreen } from '../../wire/plans/kinds'
import { allColumns } from '../office/rights'

/** All but that of the products, which shows their accounts and passwords */
const queries = entriesOf('cx').flatMap(({ lmid }) => (lmid && lmid !== Column.productQuery ? lmid : []))

/** The columns of one of the screens of plans, for all kinds of these levels */
const plans = (screen: PlanScreen, ...levels: Level[]) =>
  planKinds.flatMap((kind) => (levels.includes(kind.level) ? (kind[screen].lmid ?? []) : []))

/** What every employee holds: requests, libraries, product elements and a few queries. */
export const everyday = [
  Column.sealApplicants,
  Column.purchaseApplicants,
  Column.explainers,
  Column.libraryReaders,
  Column.archiveReaders,
  Column.accessApplicants,
  Column.grantedProducts,
  Column.productSummary,
  Column.documentQuery,
  Column.birthdayBoard,
  ...[planKind('gr', 'week'), planKind('gr', 'month'), planKind('bm', 'month')].map(({ query }) => query.lmid!),
]

/** The columns that come with each role. */
export const roles = {
  /** Manages a unit: decides on requests and plans of its staff, writes its plans. */
  manager: [
    Column.leaveApprovers,
    Column.overtimeApprovers,
    Column.vehicleApprovers,
    Column.sealApprovers,
    Column.purchaseApprovers,
    Column.explanationApprovers,
    Column.claimApprovers,
    ...plans('approval', 'gr', 'bm'),
    ...plans('writing', 'bm', 'gs'),
    Column.attendanceQuery,
    Column.unitStaffQuery,
    Column.leaveQuery,
    Column.overtimeQuery,
    Column.unitAdministrators,
  ],
  /** Decides on requests, notices, documents and plans of all levels; writes plans of the group and the companies. */
  leader: [
    Column.leaveApprovers,
    Column.overtimeApprovers,
    Column.vehicleApprovers,
    Column.sealApprovers,
    Column.purchaseApprovers,
    Column.explanationApprovers,
    Column.claimApprovers,
    Column.claimFinalApprovers,
    Column.noticeApprovers,
    Column.documentApprovers,
    ...plans('approval', 'gr', 'bm', 'gs', 'jt'),
    ...plans('writing', 'gs', 'jt'),
    ...queries,
  ],
  /** Keeps units, posts, staff records and attendance. */
  hr: [
    Column.detailsReviewers,
    Column.workingDays,
    Column.workingTimes,
    Column.commonPositions,
    Column.libraryKeepers,
    Column.libraryGranters,
    Column.attendanceCategories,
    Column.presentStaffQuery,
    Column.staffChart,
    Column.attendanceQuery,
    Column.departedStaffQuery,
    Column.unitStaffQuery,
    Column.logQuery,
    Column.leaveQuery,
    Column.overtimeQuery,
    Column.unitSettings,
    Column.postSettings,
    Column.unitAdministrators,
    Column.supervisionSettings,
    Column.certificateSettings,
    Column.staffKeepers,
    Column.dutyWriters,
    Column.leaveLeaderSettings,
    Column.explanationLeaderSettings,
    Column.overtimeLeaderSettings,
  ],
  /** Keeps notices, documents, the archive and the vehicles. */
  clerk: [
    Column.archiveKeepers,
    Column.archiveGranters,
    Column.staffNoticeAuthors,
    Column.noticeKeepers,
    Column.noticeQuery,
    Column.customerNoticeAuthors,
    Column.documentCategories,
    Column.documentAuthors,
    Column.documentKeepers,
    Column.vehicleQuery,
    Column.carSettings,
    Column.driverSettings,
  ],
  driver: [Column.drivers, Column.vehicleQuery],
  sealKeeper: [Column.sealKeepers, Column.sealQuery, Column.sealCategories],
  purchaser: [Column.purchasers, Column.designatedPurchasers, Column.purchaseQuery, Column.purchaseCategories],
  cashier: [Column.cashiers, Column.costSigners, Column.costPayers, Column.costQuery, Column.claimQuery],
  accountant: [Column.costSigners, Column.costClerks, Column.branchHeads, Column.costQuery, Column.claimQuery],
  financeManager: [
    Column.costBranchSettings,
    Column.costReviewerSettings,
    Column.costReviewers,
    Column.branchHeads,
    Column.costPaymentApprovers,
    Column.costClerkSettings,
    Column.claimFinalApprovers,
    Column.claimPaymentApprovers,
    Column.costQuery,
    Column.claimQuery,
    Column.expenseCategories,
    Column.claimApproverSettings,
    Column.claimLeaderSettings,
  ],
  productManager: [
    Column.elementWriters,
    Column.contractWriters,
    Column.accountWriters,
    Column.productGranters,
    Column.reminderSettings,
    Column.productQuery,
    Column.settlementBoard,
    Column.openDayBoard,
    Column.customerCategories,
    Column.customerKeepers,
  ],
  productApprover: [
    Column.elementApprovers,
    Column.elementReviewers,
    Column.contractApprovers,
    Column.contractReviewers,
    Column.accountApprovers,
    Column.accountReviewers,
    Column.accessApprovers,
    Column.productQuery,
    Column.settlementBoard,
    Column.openDayBoard,
  ],
  administrator: allColumns.map(Number),
} satisfies Record<string, number[]>

export type Role = keyof typeof roles
