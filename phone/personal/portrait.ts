import { packed, portraitEndpoint } from '../../wire/attachments/portraits'
import { NoAnswer, tellUnreachable } from '../app/backend'
import { login } from '../app/login-state'
import { baseAddress } from '../app/server-address'
import { underCover } from '../platform/feedback'
import { postForm } from '../platform/http'

/** Sends the user's new portrait, a JPEG as a data URL, and hands back the server's reply. */
export async function sendPortrait(img: string): Promise<string> {
  const data = packed({ img, czbz: 'gxtx', yhm: login.g_jmyhm })
  const { status, body } = await underCover(postForm(baseAddress() + portraitEndpoint, { data }, login.g_jmyhm))
  if (status === 200) return String(body)
  if (status !== 401) tellUnreachable()
  throw new NoAnswer(status, portraitEndpoint)
}
