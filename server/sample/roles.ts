import { entriesOf } from '../../wire/office/entries'
import { allColumns } from '../office/rights'

const queries = entriesOf('cx').flatMap(({ lmid }) => lmid ?? [])

/** What every employee holds: requests, libraries, product elements and a few queries. */
export const everyday = [9001, 9002, 1128, 1123, 1126, 4122, 4123, 2110, 3104, 7104, 6102, 6104, 6143]

/** The columns that come with each role. */
export const roles = {
  /** Manages a unit: decides on requests and plans of its staff, writes its plans. */
  manager: [
    1108, 1105, 1114, 6155, 6156, 6158, 6147, 6159, 6101, 6103, 6105, 6107, 6109, 6135, 6136, 6137, 6138, 7106, 7112,
    1109, 1106, 8104,
  ],
  /** Decides on requests, notices, documents and plans of all levels; writes plans of the group and the companies. */
  leader: [
    1108,
    1105,
    1114,
    6155,
    6156,
    6158,
    6147,
    6148,
    6157,
    6162,
    6101,
    6103,
    6105,
    6107,
    6109,
    6139,
    6140,
    6141,
    6142,
    6127,
    6128,
    6129,
    6130,
    6115,
    6116,
    6117,
    6118,
    6111,
    6112,
    6113,
    6114,
    6123,
    6124,
    6125,
    6126,
    ...queries,
  ],
  /** Keeps units, posts, staff records and attendance. */
  hr: [
    1101, 1110, 1112, 1113, 1121, 1122, 1127, 7103, 7105, 7106, 7107, 7112, 7113, 1109, 1106, 8101, 8102, 8104, 8105,
    8109, 8125, 8126, 8127, 8128, 8129,
  ],
  /** Keeps notices, documents, the archive and the vehicles. */
  clerk: [1124, 1125, 2107, 2108, 2111, 3101, 3102, 3103, 7108, 8116, 8117],
  driver: [1115, 7108],
  sealKeeper: [1117, 7110, 8120],
  purchaser: [1118, 1119, 7111, 8119],
  cashier: [1116, 1120, 4121, 4111, 7109],
  accountant: [1120, 4110, 4119, 4111, 7109],
  financeManager: [4109, 4112, 4113, 4119, 4120, 4124, 6148, 6161, 4111, 7109, 8118, 8121, 8130],
  productManager: [4114, 4115, 4116, 4117, 4118, 4125, 7114, 7115, 7116, 8122, 8123],
  productApprover: [6149, 6150, 6151, 6152, 6153, 6154, 6159, 7114, 7115, 7116],
  administrator: allColumns.map(Number),
} satisfies Record<string, number[]>

export type Role = keyof typeof roles
