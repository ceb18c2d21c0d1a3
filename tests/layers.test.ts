import { readdirSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { expect, test } from 'vitest'

/** The phone's shared folders. Every other one is an area of the office, whose screens only the route table opens. */
const shared = ['app', 'components', 'families', 'pages', 'platform']

/** Whether the house's order lets a file of the phone, the server or the wire import another. */
function mayImport(from: string, to: string): boolean {
  const [side, folder] = from.split('/')
  const [otherSide, otherFolder] = to.split('/')
  if (side !== otherSide) return otherSide === 'wire'
  if (side !== 'phone' || folder === otherFolder) return true
  const isShared = shared.includes(otherFolder) || otherFolder === 'manifest.json'
  return folder !== 'platform' && (isShared || folder === 'pages')
}

/** The imports in a file's source that break the order: plain, dynamic and type imports. */
function offences(file: string, source: string): string[] {
  return [...source.matchAll(/\b(?:from|import)\b[\s(]*['"](\.[^'"]+)['"]/g)]
    .map(([, path]) => join(dirname(file), path))
    .filter((target) => !mayImport(file, target))
    .map((target) => `${file} imports ${target}`)
}

test.each([
  ['phone/requests/Leave.vue', `import { pay } from "../finance/pay"`],
  ['phone/requests/Leave.vue', `const pay = () => import('../finance/pay')`],
  ['phone/families/advice.ts', `import { leave } from '../requests/leave'`],
  ['phone/platform/http.ts', `import '../app/login-state'`],
  ['phone/app/login.ts', `import type {\n  Office,\n} from '../../server/office/office'`],
  ['server/office/http.ts', `let page: import('../../phone/platform/pages').Page`],
  ['wire/endpoints.ts', `export * from '../server/modules'`],
])('%s may not say %s', (file, source) => {
  expect(offences(file, source)).toHaveLength(1)
})

test('every file keeps to the order of the house', () => {
  const files = ['phone', 'server', 'wire'].flatMap((side) =>
    readdirSync(side, { recursive: true, encoding: 'utf8' })
      .filter((name) => /\.(ts|vue)$/.test(name) && !name.endsWith('.test.ts'))
      .map((name) => join(side, name)),
  )
  expect(files.length).toBeGreaterThan(0)
  expect(files.flatMap((file) => offences(file, readFileSync(file, 'utf8')))).toEqual([])
})
