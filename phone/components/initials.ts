/** The place with which a firm's name begins, and which it shares with many others */
const place = /^(..[省市]|北京|上海|天津|重庆|浙江|江苏|广东|杭州|宁波|南京|苏州|广州|深圳)+(?=.{4})/

/** Two characters that stand for a name: a person's given name, or the beginning of what a firm is called. */
export function initials(name: string): string {
  const latin = /^([a-z])\S*\s+([a-z])/i.exec(name)
  if (latin) return (latin[1] + latin[2]).toUpperCase()
  const signs = [...name.replace(/\s/g, '').replace(place, '')]
  // Only a short Chinese name ends with the given name.
  const isShort = [...name].length <= 4 && !/^[a-z]|·|公司|集团|银行/i.test(name)
  return (isShort ? signs.slice(-2) : signs.slice(0, 2)).join('')
}
