// The columns (`lmid`) by what their holders are, or by what they open. `entries.ts` has the entry of each.
// Rules import them as a whole, `import * as Column`, and read `holdersOf(db, Column.sealKeepers)`.

// Leave, overtime and attendance
export const leaveApprovers = 1108
export const leaveQuery = 1109
export const overtimeApprovers = 1105
export const overtimeQuery = 1106
export const workingDays = 1110
export const workingTimes = 1112
export const commonPositions = 1113
export const attendanceCategories = 1127
/**
 * Its entry 未打卡说明 stands in yy behind this column, unlike the applications for leave and overtime
 * in gr, which are open to every employee.
 */
export const explainers = 1128
export const explanationApprovers = 6158
export const attendanceQuery = 7106

// Seals, purchases and vehicles
export const sealApplicants = 9001
export const sealApprovers = 6155
export const sealKeepers = 1117
export const sealQuery = 7110
export const sealCategories = 8120
/**
 * With `sealApplicants` one of the only two columns that entries of gr ask for. Applications for
 * leave, overtime and vehicles there need no column.
 */
export const purchaseApplicants = 9002
export const purchaseApprovers = 6156
export const purchasers = 1118
/**
 * Apart from `purchasers`: the two entries have their own screens and counts, `zdcgwcxx` here and
 * `cgwcxx` there, so a holder of both sees both.
 */
export const designatedPurchasers = 1119
export const purchaseQuery = 7111
export const purchaseCategories = 8119
export const vehicleApprovers = 1114
export const drivers = 1115
export const vehicleQuery = 7108
export const carSettings = 8116
export const driverSettings = 8117

// Claims
export const claimApprovers = 6147
export const claimFinalApprovers = 6148
export const claimPaymentApprovers = 6161
export const cashiers = 1116
export const claimQuery = 7109
export const expenseCategories = 8118
export const claimApproverSettings = 8121

// Costs
export const costClerks = 4110
export const costReviewers = 4113
/**
 * The head passes or returns a record by `hqtg` and `hqth`, yet his entry stands in yy, while
 * those of `costReviewers` and `costPaymentApprovers` stand in sp.
 */
export const branchHeads = 4119
export const costPaymentApprovers = 4120
export const costPayers = 4121
/**
 * The last step of a cost record: its sign-back, `hqtj`, comes after the payment by `costPayers`.
 */
export const costSigners = 1120
export const costQuery = 4111
export const costBranchSettings = 4109
export const costReviewerSettings = 4112
export const costClerkSettings = 4124

// Notices and official documents
export const staffNoticeAuthors = 2107
export const customerNoticeAuthors = 2111
export const noticeKeepers = 2108
export const noticeApprovers = 6157
export const noticeQuery = 2110
export const documentAuthors = 3102
export const documentKeepers = 3103
export const documentApprovers = 6162
export const documentQuery = 3104
export const documentCategories = 3101

// File libraries
export const libraryKeepers = 1121
export const libraryGranters = 1122
export const libraryReaders = 1123
export const archiveKeepers = 1124
export const archiveGranters = 1125
export const archiveReaders = 1126

// Product records
export const elementWriters = 4114
export const elementApprovers = 6149
/**
 * The second of two stages, each with its own column, screen and count: `cpxxsp` for the approver,
 * `cpxxsp2` for this one. Contracts and accounts are built alike.
 */
export const elementReviewers = 6150
export const contractWriters = 4115
export const contractApprovers = 6151
export const contractReviewers = 6152
export const accountWriters = 4116
export const accountApprovers = 6153
export const accountReviewers = 6154
export const productGranters = 4117
export const productSummary = 4118
export const accessApplicants = 4122
export const accessApprovers = 6159
export const grantedProducts = 4123
export const productQuery = 7114
export const settlementBoard = 7115
export const openDayBoard = 7116
/**
 * Its entry stands among the documents of yy, so a search of the settings in xt does not find it.
 */
export const reminderSettings = 4125

// Plans. The columns of the kinds themselves are looked up by their entries.
export const groupPlanSettings = 8114
export const companyPlanSettings = 8115

// People
export const detailsReviewers = 1101
export const presentStaffQuery = 7103
export const departedStaffQuery = 7107
export const unitStaffQuery = 7112
/**
 * Guards the entry in cx only. Employees have an entry of the same title and `src` in gr, which
 * asks for no column.
 */
export const staffChart = 7105
export const birthdayBoard = 7104
export const logQuery = 7113

// Administration
export const administrators = 8103
export const staffKeepers = 8125
export const unitAdministrators = 8104
export const unitSettings = 8101
export const postSettings = 8102
export const dutyWriters = 8126
export const supervisionSettings = 8105
export const certificateSettings = 8109
export const columnGranters = 8113
export const columnDistributors = 8124
export const customerCategories = 8122
export const customerKeepers = 8123
/**
 * This and the four columns after it open the same `src`, `zgld`. What tells their entries apart
 * is the `query`, here `lx: 'qj'`, so a new kind needs a column and a query, but no new `src`.
 */
export const leaveLeaderSettings = 8127
export const explanationLeaderSettings = 8128
export const overtimeLeaderSettings = 8129
export const claimLeaderSettings = 8130
export const sealLeaderSettings = 8131
