const two = (n: number) => String(n).padStart(2, '0')

/** The current month of the phone's clock: "2026-03". */
export const thisMonth = (now = new Date()) => `${now.getFullYear()}-${two(now.getMonth() + 1)}`
export const thisYear = (now = new Date()) => String(now.getFullYear())
/** "2026-03-09" */
export const today = (now = new Date()) => `${thisMonth(now)}-${two(now.getDate())}`

/** The hour that has begun, as the start or end of a request: "2026年03月09日 08:00". */
export function requestTime(now = new Date()): string {
  const [year, month, day] = today(now).split('-')
  return `${year}年${month}月${day}日 ${two(now.getHours())}:00`
}
