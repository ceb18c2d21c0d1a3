import { VantResolver } from '@vant/auto-import-resolver'
import vue from '@vitejs/plugin-vue'
import { readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { brotliCompressSync, gzipSync } from 'node:zlib'
import components from 'unplugin-vue-components/vite'
import { defineConfig, type Plugin } from 'vite'
import { pdfLibrary } from './tools/pdf-library.mjs'
import { codeSplitting, filesForWorker, fontApart, versionForOffice } from './tools/bundling.ts'
import { publicKey } from './tools/publisher.mjs'

export default defineConfig({
  root: 'phone',
  // Relative, so that a native shell can open the same files from its package.
  base: './',
  plugins: [
    vue(),
    components({ dirs: [], resolvers: [VantResolver()], dts: 'vant-components.d.ts' }),
    pdfLibrary(),
    fontApart(),
    filesForWorker(),
    versionForOffice(),
    compressed(),
  ],
  css: { postcss: { plugins: [{ postcssPlugin: 'own-fonts', Declaration: { src: dropForeignFont } }] } },
  define: { __PUBLISHER_KEY__: JSON.stringify(publicKey()) },
  build: {
    outDir: '../dist/phone',
    emptyOutDir: true,
    target: 'es2022',
    rolldownOptions: { output: { codeSplitting } },
  },
})

/** Vant names a copy of its icon font on another host, which the page's policy forbids and no phone needs. */
function dropForeignFont(source: { value: string }) {
  source.value = source.value.replace(/,\s*url\(["']?\/\/[^,]*/, '')
}

/** Writes the compressed forms that the server hands out, once at build time. */
function compressed(): Plugin {
  let folder = ''
  return {
    name: 'compressed',
    apply: 'build',
    configResolved: (config) => void (folder = join(config.root, config.build.outDir)),
    closeBundle() {
      const files = readdirSync(folder, { recursive: true, encoding: 'utf8' })
      for (const file of files.filter((name) => /\.(m?js|css|html|svg|webmanifest)$/.test(name))) {
        const content = readFileSync(join(folder, file))
        writeFileSync(join(folder, `${file}.br`), brotliCompressSync(content))
        writeFileSync(join(folder, `${file}.gz`), gzipSync(content))
      }
    },
  }
}
