import { shallowRef } from 'vue'
import type { Endpoints, OperationOf } from '../../wire/endpoints'
import type { Reply, Sent } from '../../wire/operation'
import { randomKey } from '../platform/device'
import { toast, underCover } from '../platform/feedback'
import { type HttpReply, postForm } from '../platform/http'
import { login } from './login-state'
import { baseAddress } from './server-address'

/**
 * A call that the server did not answer with status 200. The user has been told, and whatever waited for the
 * answer ends here, so a screen's operation needs no branch for it.
 */
export class NoAnswer extends Error {
  constructor(
    /** 0 when no answer came; 401 when the sign-in has ended, which the user has yet to be told */
    readonly status: number,
    request: string,
  ) {
    super(`${request}: status ${status}`)
  }
}

const unreachable = '远程服务器连接失败！'

/** What the user is told where the office is there, but turns the request away */
const objections: Record<number, string> = { 400: '填写的内容有误，请检查！', 403: '没有权限！' }

/**
 * Asks the server to do something. The screen is covered until this very request is answered, and the back key
 * waits with it: the user must learn how it ended. When he repeats a call that went unanswered, the server is told so
 * by its key, does the work only once, and answers as it did the first time.
 */
export async function call<E extends keyof Endpoints, C extends keyof Endpoints[E] & string>(
  endpoint: E,
  czbz: C,
  fields: Sent<OperationOf<E, C>>,
  { loading }: { loading?: string } = {},
): Promise<Reply<OperationOf<E, C>>> {
  const request = JSON.stringify([endpoint, czbz, fields])
  const isRepeat = unanswered.has(request)
  const key = unanswered.get(request) ?? randomKey()
  unanswered.set(request, key)
  try {
    const reply = await underCover(answerTo(endpoint, czbz, fields, { 'idempotency-key': key }), loading)
    // Who repeats one of several lost calls may go on to repeat the others.
    if (isRepeat) unanswered.delete(request)
    else unanswered.clear()
    return reply as Reply<OperationOf<E, C>>
  } catch (error) {
    if (error instanceof NoAnswer && isOutage(error.status)) whenNetworkIsBack(() => doubts.value++)
    throw error
  }
}

/** The keys of the calls that went unanswered. Once the user has done something else, an equal call is a new one. */
const unanswered = new Map<string, string>()

/** Counts up when the network is back after a call without an answer: the server may have done it all the same. */
export const doubts = shallowRef(0)

/** Asks the server for something to show. Nothing is covered: a `reading` tells in its place how it stands. */
export async function read<E extends keyof Endpoints, C extends keyof Endpoints[E] & string>(
  endpoint: E,
  czbz: C,
  fields: Sent<OperationOf<E, C>>,
): Promise<Reply<OperationOf<E, C>>> {
  return (await answerTo(endpoint, czbz, fields)) as Reply<OperationOf<E, C>>
}

async function answerTo(endpoint: string, czbz: string, fields: Record<string, unknown>, headers = {}) {
  const { status, body } = await post(endpoint, czbz, fields, headers)
  if (status === 200) return body
  if (status !== 401) toast(objections[status] ?? unreachable, 3000)
  throw new NoAnswer(status, `${endpoint} ${czbz}`)
}

/** Asks without overlay and without a word about failures: the body is there with status 200 only, 0 is no answer. */
export async function callQuietly<E extends keyof Endpoints, C extends keyof Endpoints[E] & string>(
  endpoint: E,
  czbz: C,
  fields: Sent<OperationOf<E, C>>,
): Promise<{ status: number; body?: Reply<OperationOf<E, C>> }> {
  const { status, body } = await post(endpoint, czbz, fields)
  return { status, body: status === 200 ? (body as Reply<OperationOf<E, C>>) : undefined }
}

export const tellUnreachable = () => toast(unreachable, 3000)

/** A reply that is no list counts as an empty one. */
export const asList = <Row>(reply: Row[] | string): Row[] => (Array.isArray(reply) ? reply : [])

/** No answer at all, or that of a proxy whose office is away */
export const isOutage = (status: number) => [0, 502, 503, 504].includes(status)

const waitingForNetwork = new Set<() => void>()

/** Runs once, when the phone is online again or the office has answered anything. Returns how to call that off. */
export function whenNetworkIsBack(run: () => void): () => void {
  waitingForNetwork.add(run)
  return () => waitingForNetwork.delete(run)
}

function networkIsBack() {
  const waiting = [...waitingForNetwork]
  waitingForNetwork.clear()
  for (const run of waiting) run()
}
addEventListener('online', networkIsBack)

async function post(endpoint: string, czbz: string, fields: Record<string, unknown>, headers = {}): Promise<HttpReply> {
  const form: Record<string, string> = { czbz }
  for (const [name, value] of Object.entries(fields)) if (value !== undefined) form[name] = String(value)
  const reply = await postForm(`${baseAddress()}App_ashx/${endpoint}.ashx`, form, login.g_jmyhm, headers)
  if (reply.status === 200) networkIsBack()
  return reply
}
