import { entriesOf, type Entry, type Tab } from '../office/entries'

/** Whose plan it is: an employee's own, a department's, a company's or the group's */
export type Level = 'gr' | 'bm' | 'gs' | 'jt'

/** How long a plan lasts. A plan is written for one of the parts (`zc`) of a month or a year (`riqi`). */
export interface Period {
  /** What stands for it in the name of a kind, and in its endpoint */
  word: string
  path: string
  within: 'month' | 'year'
  parts: string[]
  /** What one of the parts is called */
  called: string
}

const counted = (count: number, name: (n: number) => string) => Array.from({ length: count }, (_, n) => name(n + 1))

export const periods = {
  /** Seven days, counted from the first of the month */
  week: { word: 'z', path: '', within: 'month', parts: counted(5, (n) => `第${n}周`), called: '周次' },
  month: { word: 'y', path: 'yue', within: 'year', parts: counted(12, String), called: '月份' },
  quarter: { word: 'jd', path: 'jd', within: 'year', parts: counted(4, (n) => `第${n}季度`), called: '季度' },
  half: { word: 'bn', path: 'bn', within: 'year', parts: ['上半年', '下半年'], called: '半年' },
  year: { word: 'qn', path: 'qn', within: 'year', parts: ['全年'], called: '周期' },
} as const satisfies Record<string, Period>

type PeriodName = keyof typeof periods

/** The kinds of plans that there are. All else about a kind follows from its level and its period. */
const table = {
  gr: ['week', 'month', 'quarter', 'half', 'year'],
  bm: ['month', 'quarter', 'half', 'year'],
  gs: ['month', 'quarter', 'half', 'year'],
  jt: ['month', 'quarter', 'half', 'year'],
} as const satisfies Record<Level, PeriodName[]>

/** The screens of a kind, each with its entry on a tab home */
export type PlanScreen = 'writing' | 'approval' | 'query'

interface KindOf<L extends Level> extends Record<PlanScreen, Entry & { route: `pages/${Tab}/jh-${string}` }> {
  level: L
  period: PeriodName
  /** Names its road, its screens and the folders of its pictures: "zjh", "bmjdjh" */
  word: string
  endpoint: `jh/jh${L}${(typeof periods)[(typeof table)[L][number]]['path']}x`
  /** What the codes of the author's operations begin with */
  prefix: 'zjh' | 'jh'
}

export type PlanKind<L extends Level = Level> = { [Each in L]: KindOf<Each> }[L]

function kindOf(level: Level, period: PeriodName) {
  const word = `${level === 'gr' ? '' : level}${periods[period].word}jh`
  const screen = (tab: Tab, src: string) => ({
    ...entriesOf(tab).find((entry) => entry.src === src),
    route: `pages/${tab}/${src}`,
  })
  return {
    level,
    period,
    word,
    endpoint: `jh/jh${level}${periods[period].path}x`,
    prefix: period === 'week' ? 'zjh' : 'jh',
    writing: screen(level === 'gr' ? 'gr' : 'yy', `jh-${word}`),
    approval: screen('sp', `jh-${word}sp`),
    query: screen('cx', `jh-${word}cx`),
  } as PlanKind
}

export const planKinds = (Object.keys(table) as Level[]).flatMap((level) =>
  table[level].map((period) => kindOf(level, period)),
)

/** The kind of a level and a period */
export const planKind = <L extends Level>(level: L, period: (typeof table)[L][number]) =>
  planKinds.find((kind) => kind.level === level && kind.period === period) as PlanKind<L>

/** Whether a plan of the kind is written for a unit that its author chooses. */
export const isOfUnit = (kind: PlanKind): kind is PlanKind<'bm' | 'gs'> => kind.level === 'bm' || kind.level === 'gs'

/** Where an author's pictures lie in the folder `jhfj`: those of plans and those of their summaries alike. */
export const subFolderOf = ({ word }: PlanKind, { yhm, riqi }: { yhm: string; riqi: string }) => `${yhm}/${word}${riqi}`
