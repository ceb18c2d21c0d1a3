import type * as PdfJs from 'pdfjs-dist'
import { isOutage, tellUnreachable, whenNetworkIsBack } from '../app/backend'

/** The folder into which the build copies the PDF library, with all that it fetches by name */
declare const __PDF_FOLDER__: string

const library = 'legacy/build/pdf.min.mjs'
const worker = 'legacy/build/pdf.worker.min.mjs'
const decoders = ['wasm/jbig2_nowasm_fallback.js', 'wasm/openjpeg_nowasm_fallback.js']

/**
 * Fetches a part of the library, and sits an outage out. Left to itself, the library goes on without the part and
 * without a word: the page lacks its text or its scan.
 */
async function partAt(address: string, left: AbortSignal): Promise<Uint8Array> {
  for (let tries = 0; ; tries++) {
    const reply = await fetch(address, { signal: left }).catch(() => Response.error())
    const content = reply.ok && (await reply.arrayBuffer().catch(() => undefined))
    if (content) return new Uint8Array(content)
    left.throwIfAborted()
    if (!reply.ok && !isOutage(reply.status)) throw new Error(`${address}: status ${reply.status}`)
    if (!tries) tellUnreachable()
    await new Promise<void>(whenNetworkIsBack)
  }
}

/** Opens a PDF, for as long as its reader stays. One that is locked or broken throws. */
export async function openPdf(file: Blob, left: AbortSignal): Promise<PdfJs.PDFDocumentProxy> {
  const folder = new URL(__PDF_FOLDER__, document.baseURI).href
  // The scripts go into the browser's cache first: an import that has failed is never tried again.
  await Promise.all([library, worker, ...decoders].map((script) => partAt(folder + script, left)))
  const pdfJs: typeof PdfJs = await import(/* @vite-ignore */ folder + library)
  pdfJs.GlobalWorkerOptions.workerSrc = folder + worker
  const data = await file.arrayBuffer()
  left.throwIfAborted()
  const opening = pdfJs.getDocument({
    data,
    // Without these, Chinese in fonts that aren't embedded and black-and-white scans are blank, and nothing is thrown.
    BinaryDataFactory: class {
      fetch = ({ kind, filename }: { kind: string; filename: string }) =>
        partAt(`${folder}${kind === 'cMapUrl' ? 'cmaps' : 'standard_fonts'}/${filename}`, left)
    },
    wasmUrl: `${folder}wasm/`,
    // The app's policy forbids WebAssembly.
    useWasm: false,
  })
  const close = () => void opening.destroy()
  left.addEventListener('abort', close)
  return opening.promise
}
