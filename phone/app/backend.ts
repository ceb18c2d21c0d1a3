import type { Endpoints, OperationOf } from '../../wire/endpoints'
import type { Reply, Sent } from '../../wire/operation'
import { hideLoading, showLoading, toast } from '../platform/feedback'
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

interface Manner {
  /** Text of the loading overlay */
  loading?: string
  /** Told instead of the usual text: without an answer, and with another status */
  failures?: [string, string]
}

const unreachable = '远程服务器连接失败！'

/** Asks the server under the loading overlay. */
export async function call<E extends keyof Endpoints, C extends keyof Endpoints[E] & string>(
  endpoint: E,
  czbz: C,
  fields: Sent<OperationOf<E, C>>,
  { loading, failures = [unreachable, unreachable] }: Manner = {},
): Promise<Reply<OperationOf<E, C>>> {
  showLoading(loading)
  const { status, body } = await post(endpoint, czbz, fields)
  hideLoading()
  if (status === 200) return body as Reply<OperationOf<E, C>>
  if (status !== 401) toast(failures[status ? 1 : 0], 3000)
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

function post(endpoint: string, czbz: string, fields: Record<string, string | number | undefined>): Promise<HttpReply> {
  const form: Record<string, string> = { czbz }
  for (const [name, value] of Object.entries(fields)) if (value !== undefined) form[name] = String(value)
  return postForm(`${baseAddress()}App_ashx/${endpoint}.ashx`, form, login.g_jmyhm)
}
