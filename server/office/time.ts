const two = (n: number) => String(n).padStart(2, '0')

/** "2026-03-09" by the server's clock */
export function today(at = new Date()): string {
  return `${at.getFullYear()}-${two(at.getMonth() + 1)}-${two(at.getDate())}`
}

/** "2026-03-09 08:30:00" by the server's clock */
export function timestamp(at = new Date()): string {
  return `${today(at)} ${two(at.getHours())}:${two(at.getMinutes())}:${two(at.getSeconds())}`
}
