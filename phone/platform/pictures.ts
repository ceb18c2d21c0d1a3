/** How long uploads may stand still, and how long a deletion may take */
const patience = 60_000

/** One upload follows another: the server gets pictures in their order, and other requests find a free connection. */
let lastUpload: Promise<unknown> = Promise.resolve()

/** Ends all uploads, also those that wait, when none has moved for too long. */
let uploads = new AbortController()
let standstill: ReturnType<typeof setTimeout> | undefined

function move() {
  clearTimeout(standstill)
  standstill = setTimeout(() => {
    uploads.abort()
    uploads = new AbortController()
  }, patience)
}

/** Sends a picture, and hands back the server's answer: nothing when none came with status 200. */
export function uploadPicture(
  url: string,
  picture: File,
  fields: Record<string, string>,
  key: string,
): Promise<string | undefined> {
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) form.append(name, value)
  form.append('upload-images', picture)
  move()
  const { signal } = uploads
  const answer = lastUpload.then(() => (signal.aborted ? undefined : send(url, form, key, signal)))
  lastUpload = answer
  return answer
}

/** `fetch` doesn't tell how an upload moves. */
function send(url: string, form: FormData, key: string, signal: AbortSignal): Promise<string | undefined> {
  return new Promise((resolve) => {
    const request = new XMLHttpRequest()
    request.upload.onprogress = move
    request.onloadend = () => resolve(request.status === 200 ? request.responseText : undefined)
    signal.addEventListener('abort', () => request.abort())
    request.open('POST', url)
    request.setRequestHeader('authorization', `Bearer ${key}`)
    request.send(form)
  })
}

/** Asks the server to delete a picture. Whether it did makes no difference to the phone. */
export async function deletePicture(url: string, fields: Record<string, string>, key: string) {
  const headers = { authorization: `Bearer ${key}` }
  await fetch(`${url}?${new URLSearchParams(fields)}`, { headers, signal: AbortSignal.timeout(patience) }).catch(
    () => {},
  )
}
