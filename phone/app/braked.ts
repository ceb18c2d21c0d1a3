/** What the user is told when the office's reply says that it has not looked at his password */
export function whyBraked(reply: string): string | undefined {
  if (reply === 'FM') return '系统繁忙，请稍后再试！'
  if (reply.startsWith('PF:')) return `尝试过于频繁，请${reply.slice(3)}秒后再试！`
}
