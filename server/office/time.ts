const two = (n: number) => String(n).padStart(2, '0')

/** "2026-03-09" by the server's clock */
export function today(at?: Date): string {
  if (at) return `${at.getFullYear()}-${two(at.getMonth() + 1)}-${two(at.getDate())}`
  // Every request asks, and no day begins within a second.
  const second = Math.floor(Date.now() / 1000)
  if (second !== known.second) known = { second, day: today(new Date()) }
  return known.day
}
let known = { second: 0, day: '' }

/** "2026年03月09日" by the server's clock, the form of dates in personal records */
export function chineseDate(at = new Date()): string {
  return `${at.getFullYear()}年${two(at.getMonth() + 1)}月${two(at.getDate())}日`
}

/** "2026-03-09 08:30:00" by the server's clock */
export function timestamp(at = new Date()): string {
  return `${today(at)} ${two(at.getHours())}:${two(at.getMinutes())}:${two(at.getSeconds())}`
}
