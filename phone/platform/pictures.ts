/** Long enough for a large photo over a poor connection */
const patience = 300_000

const signed = (key: string) => ({ headers: { authorization: `Bearer ${key}` }, signal: AbortSignal.timeout(patience) })

/** Sends a picture, and hands back the server's answer: nothing when none came with status 200. */
export async function uploadPicture(
  url: string,
  picture: File,
  fields: Record<string, string>,
  key: string,
): Promise<string | undefined> {
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) form.append(name, value)
  form.append('upload-images', picture)
  try {
    const reply = await fetch(url, { ...signed(key), method: 'POST', body: form })
    if (reply.ok) return await reply.text()
  } catch {
    // Told by the missing answer
  }
}

/** Asks the server to delete a picture. Whether it did makes no difference to the phone. */
export async function deletePicture(url: string, fields: Record<string, string>, key: string) {
  await fetch(`${url}?${new URLSearchParams(fields)}`, signed(key)).catch(() => {})
}
