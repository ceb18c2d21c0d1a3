import { NoAnswer, tellUnreachable } from '../app/backend'
import { login } from '../app/login-state'
import { toast } from '../platform/feedback'

/** A download takes as long as it needs, but is given up when nothing has come for so long. */
const patience = 60_000

const objections: Record<number, string> = { 403: '没有权限！', 404: '文件不存在或已被移走！' }

/** Fetches a library file and tells how many percent have come. Anything but the whole file is a `NoAnswer`. */
export async function download(address: string, left: AbortSignal, onProgress: (percent: number) => void) {
  const request = new AbortController()
  const giveUp = () => request.abort()
  left.addEventListener('abort', giveUp)
  let stalled = setTimeout(giveUp, patience)
  let status = 0
  try {
    const reply = await fetch(address, {
      headers: { authorization: `Bearer ${login.g_jmyhm}` },
      signal: request.signal,
    })
    if (reply.status === 200) return await new Response(reply.body!.pipeThrough(counting(reply))).blob()
    status = reply.status
  } catch {
    // No answer, or half of one
  } finally {
    clearTimeout(stalled)
  }
  if (objections[status]) toast(objections[status], 3000)
  else if (status !== 401 && !left.aborted) tellUnreachable()
  throw new NoAnswer(status, 'download')

  function counting(reply: Response) {
    const size = Number(reply.headers.get('content-length'))
    let come = 0
    return new TransformStream<Uint8Array, Uint8Array>({
      transform(bytes, next) {
        clearTimeout(stalled)
        stalled = setTimeout(giveUp, patience)
        come += bytes.length
        if (size) onProgress(Math.min(100, Math.floor((100 * come) / size)))
        next.enqueue(bytes)
      },
    })
  }
}
