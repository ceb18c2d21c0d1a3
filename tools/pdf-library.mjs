import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'

const installed = join(import.meta.dirname, '../node_modules/pdfjs-dist')
const { version } = JSON.parse(readFileSync(join(installed, 'package.json'), 'utf8'))

/** Its name changes with its content, so phones may keep what they have fetched. */
const folder = `static/pdf-${version}/`

/** The builds for older phones, the character maps, the decoders of scans, the fonts of symbols, and the licences */
const needed =
  /^(legacy\/build\/pdf(\.worker)?\.min\.mjs|cmaps\/.+|wasm\/.+_nowasm_fallback\.js|standard_fonts\/Foxit(Symbol|Dingbats)\.pfb|(.+\/)?LICENSE.*)$/

/**
 * Puts the PDF library beside the app, in none of its chunks: a phone fetches it with the first PDF that it shows,
 * and of the rest only what that file needs.
 */
export function pdfLibrary() {
  const files = readdirSync(installed, { recursive: true, encoding: 'utf8' })
    .map((file) => file.replaceAll('\\', '/'))
    .filter((file) => needed.test(file))
  const contentOf = (file) => readFileSync(join(installed, file))

  return {
    name: 'pdf-library',
    config: () => ({ define: { __PDF_FOLDER__: JSON.stringify(folder) } }),
    generateBundle() {
      for (const file of files) this.emitFile({ type: 'asset', fileName: folder + file, source: contentOf(file) })
    },
    configureServer(server) {
      server.middlewares.use(`/${folder}`, (request, reply, next) => {
        const file = request.url.slice(1).split('?')[0]
        if (!files.includes(file)) return next()
        reply.setHeader('content-type', file.endsWith('js') ? 'text/javascript' : 'application/octet-stream')
        reply.end(contentOf(file))
      })
    },
  }
}
