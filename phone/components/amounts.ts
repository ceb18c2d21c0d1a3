/** A date, which stays whole, or the end of a word with a dash and a number behind it */
const joint = /\d{4}-\d\d(?:-\d\d)?(?![\d.])|(?<=^|：)\d{4}-\d(?=-)|[\p{L}\d）)”。]-(\d+(?:\.\d+)?)(?=$|-\D|天|元)/gu

/** Cuts a text at the dashes that join an amount to it: the texts, and between each two of them an amount. */
export function splitAtAmounts(text: string): string[] {
  const parts: string[] = []
  let from = 0
  for (const { 0: whole, 1: amount, index } of text.matchAll(joint)) {
    if (!amount) continue
    const end = index + whole.length
    parts.push(text.slice(from, end - amount.length - 1), amount)
    from = end
  }
  return [...parts, text.slice(from)]
}
