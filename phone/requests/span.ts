/** From when to when a request is, as its row and its details say it. */
export const span = ({ ksrq, jsrq }: { ksrq: string; jsrq: string }) => `${ksrq}-${jsrq}`
