import type { PDFDocumentProxy } from 'pdfjs-dist'
import { openPdf } from './pdf'

/** How a file is shown. In none of these ways can it run a script. */
export type View =
  | { as: 'pdf'; pdf: PDFDocumentProxy; shape: number }
  | { as: 'picture' | 'page'; address: string }
  | { as: 'text'; text: string }
  | { as: 'saved'; address: string }

/** Bytes of text beyond which laying it out would freeze a phone */
const longestText = 2_000_000

/** Goes by the name's ending. What has another, or isn't what its ending says, is for the phone's own viewer. */
export async function viewOf(file: Blob, name: string, left: AbortSignal): Promise<View> {
  function addressOf(content: Blob) {
    if (left.aborted) return ''
    const address = URL.createObjectURL(content)
    left.addEventListener('abort', () => URL.revokeObjectURL(address))
    return address
  }

  async function shown(): Promise<View | undefined> {
    if (/\.pdf$/i.test(name)) {
      const pdf = await openPdf(file, left)
      const { width, height } = (await pdf.getPage(1)).getViewport({ scale: 1 })
      return { as: 'pdf', pdf, shape: width / height }
    }
    if (/\.(jpe?g|png|gif|webp|bmp|avif)$/i.test(name)) return picture(addressOf(file))
    if (file.size > longestText) return
    // Opened in a tab of its own, a blob would have the app's origin. A data address has none.
    if (/\.svg$/i.test(name)) return picture(`data:image/svg+xml,${encodeURIComponent(await textOf(file))}`)
    if (/\.(txt|md|log)$/i.test(name)) return { as: 'text', text: await textOf(file) }
    if (/\.html?$/i.test(name)) return { as: 'page', address: addressOf(withoutLinks(await textOf(file))) }
  }

  const view = await shown().catch(() => undefined)
  return view ?? { as: 'saved', address: addressOf(file.slice(0, file.size, 'application/octet-stream')) }
}

function picture(address: string): Promise<View> {
  return new Promise((resolve, reject) => {
    const onload = () => resolve({ as: 'picture', address })
    Object.assign(new Image(), { onload, onerror: reject, src: address })
  })
}

/** A link that is followed in a frame leaves it blank, or takes a place in the history that the back key needs. */
function withoutLinks(html: string): Blob {
  const page = new DOMParser().parseFromString(html, 'text/html')
  for (const link of page.querySelectorAll('a, area')) link.removeAttribute('href')
  const doctype = page.compatMode === 'CSS1Compat' ? '<!doctype html>' : ''
  return new Blob([doctype, page.documentElement.outerHTML], { type: 'text/html;charset=utf-8' })
}

/** What is neither UTF-8 nor marked as UTF-16 comes from a Chinese Windows. */
async function textOf(file: Blob): Promise<string> {
  const bytes = new Uint8Array(await file.arrayBuffer())
  if (bytes[0] === 0xff && bytes[1] === 0xfe) return new TextDecoder('utf-16le').decode(bytes)
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return new TextDecoder('gb18030').decode(bytes)
  }
}
