const two = (n: number) => String(n).padStart(2, '0')

/** The current month of the phone's clock: "2026-03". */
export const thisMonth = (now = new Date()) => `${now.getFullYear()}-${two(now.getMonth() + 1)}`
export const thisYear = (now = new Date()) => String(now.getFullYear())
/** "2026-03-09" */
export const today = (now = new Date()) => `${thisMonth(now)}-${two(now.getDate())}`

/** The same as records write it: "2026年03月09日" */
export const chineseDate = (now = new Date()) => today(now).replace(/(\d+)-(\d+)-(\d+)/, '$1年$2月$3日')

/** The hour that has begun, as the start or end of a request: "2026年03月09日 08:00". */
export const requestTime = (now = new Date()) => `${chineseDate(now)} ${two(now.getHours())}:00`

/** The same hour as products write it: "2026-03-09 08:00" */
export const thisHour = (now = new Date()) => `${today(now)} ${two(now.getHours())}:00`

/** Where the wheels end of a date that may lie ahead */
export const lastYear = 2130
