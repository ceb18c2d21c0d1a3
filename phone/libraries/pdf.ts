import type * as PdfJs from 'pdfjs-dist'

/** The folder into which the build copies the PDF library, with all that it fetches by name */
declare const __PDF_FOLDER__: string

/** Opens a PDF, for as long as its reader stays. One that is locked or broken throws. */
export async function openPdf(file: Blob, left: AbortSignal): Promise<PdfJs.PDFDocumentProxy> {
  const folder = new URL(__PDF_FOLDER__, document.baseURI).href
  const pdfJs: typeof PdfJs = await import(/* @vite-ignore */ `${folder}legacy/build/pdf.min.mjs`)
  pdfJs.GlobalWorkerOptions.workerSrc = `${folder}legacy/build/pdf.worker.min.mjs`
  const data = await file.arrayBuffer()
  left.throwIfAborted()
  const opening = pdfJs.getDocument({
    data,
    // Without these, Chinese in fonts that aren't embedded and black-and-white scans are blank, and nothing is thrown.
    cMapUrl: `${folder}cmaps/`,
    wasmUrl: `${folder}wasm/`,
    standardFontDataUrl: `${folder}standard_fonts/`,
    // The app's policy forbids WebAssembly.
    useWasm: false,
  })
  const close = () => void opening.destroy()
  left.addEventListener('abort', close)
  return opening.promise
}
