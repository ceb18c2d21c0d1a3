export interface HttpReply {
  /** 0 when no answer came */
  status: number
  body: unknown
}

const patience = 60_000

/** Sends a form and hands back the status and the body: parsed JSON, or the text. */
export async function postForm(
  url: string,
  fields: Record<string, string>,
  key: string,
  headers: Record<string, string> = {},
): Promise<HttpReply> {
  try {
    const reply = await fetch(url, {
      method: 'POST',
      headers: key ? { ...headers, authorization: `Bearer ${key}` } : headers,
      body: new URLSearchParams(fields),
      signal: AbortSignal.timeout(patience),
    })
    const isJson = reply.headers.get('content-type')?.startsWith('application/json')
    return { status: reply.status, body: isJson ? await reply.json() : await reply.text() }
  } catch {
    return { status: 0, body: '' }
  }
}
