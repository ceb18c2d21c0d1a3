// How the app is cut into files, and which of them a phone keeps.

import { hash } from 'node:crypto'
import { readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Plugin, Rolldown } from 'vite'

const root = join(import.meta.dirname, '../phone')
const { versionName } = JSON.parse(readFileSync(join(root, 'manifest.json'), 'utf8'))
const sharedFolders = ['platform', 'app', 'components', 'families', 'pages']

/** The folder of `phone/` that a module lies in */
const folderOf = (id: string) => /^(\w+)\//.exec(id.replace(`${root}/`, ''))?.[1]

/** What all screens are made of */
const isFramework = (id: string) => /node_modules\/(vue|@vue|vant|@vant\/(use|popperjs))\//.test(id)
/** What some screen needs for itself: a map, a cropper, a reader of documents */
const isLibrary = (id: string) => id.includes('node_modules/') && !isFramework(id)

type Graph = Pick<Rolldown.ChunkingContext, 'getModuleInfo'>

function needsLibrary(id: string, graph: Graph): boolean {
  const needed = new Set([id])
  for (const one of needed) for (const next of graph.getModuleInfo(one)?.importedIds ?? []) needed.add(next)
  return [...needed].some(isLibrary)
}

/**
 * On a thin line every file costs a wait, so there are few: what the sign-in needs, all else that is shared, and one
 * for each area. A library, and whatever can't do without it, comes only with the screens that use it.
 */
export const codeSplitting: Rolldown.CodeSplittingOptions = {
  groups: [
    { name: 'start', tags: ['$initial'] },
    {
      debugName: 'shared',
      name: (id, graph) =>
        (isFramework(id) || /\/wire\//.test(id) || sharedFolders.includes(folderOf(id)!)) && !needsLibrary(id, graph)
          ? 'shared'
          : null,
    },
    { debugName: 'areas', name: (id, graph) => (!needsLibrary(id, graph) && folderOf(id)) || null },
  ],
}

/** Takes Vant's icon font out of the style, where the first page would wait for it. */
export function fontApart(): Plugin {
  return {
    name: 'font-apart',
    enforce: 'post',
    generateBundle(_, bundle) {
      for (const file of Object.values(bundle)) {
        if (file.type !== 'asset' || typeof file.source !== 'string') continue
        file.source = file.source.replace(/data:font\/woff2;(?:charset=utf-8;)?base64,([\w+/=]+)/, (_, font) => {
          const name = `icons-${hash('sha256', font).slice(0, 8)}.woff2`
          this.emitFile({ type: 'asset', fileName: `assets/${name}`, source: Buffer.from(font, 'base64') })
          return name
        })
      }
    },
  }
}

/**
 * Tells the worker what to keep: the app's code, style and pictures. What a screen fetches by name, as the reader of
 * documents does, is none of these.
 */
export function filesForWorker(): Plugin {
  return {
    name: 'files-for-worker',
    writeBundle({ dir }, bundle) {
      const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
      const looks = Object.keys(bundle).filter((name) => /^assets\/.*\.(css|woff2)$/.test(name))
      const pictures = readdirSync(join(root, 'public'), { recursive: true, encoding: 'utf8' })
        .filter((name) => name.endsWith('.png'))
        .map((name) => `${name}?${versionName}`)
      const files = [...chunks.map(({ fileName }) => fileName), ...looks, ...pictures]
      const name = hash('sha256', readFileSync(join(dir!, 'index.html')) + files.join()).slice(0, 12)
      const entry = chunks.find(({ isEntry }) => isEntry)!.fileName
      const worker = readFileSync(join(root, 'public/worker.js'), 'utf8')
      const filled = worker.replace(/^const build = .*$/m, `const build = ${JSON.stringify({ name, entry, files })}`)
      writeFileSync(join(dir!, 'worker.js'), filled)
    },
  }
}

/** Tells the office which version it serves. */
export function versionForOffice(): Plugin {
  return {
    name: 'version-for-office',
    generateBundle() {
      this.emitFile({ type: 'asset', fileName: 'version.txt', source: versionName })
    },
  }
}
