import { readdirSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { expect, test } from 'vitest'

/**
 * The floors of each side, from the ground up: a folder imports its own floor and those below. Every folder that is
 * not named is an area of the office, and imports no other area.
 */
const floors: Record<string, (string[] | 'areas')[]> = {
  // The screens open each other through the route table, and only that opens an area's screens.
  phone: [['platform'], ['app', 'components', 'families', 'pages', 'manifest.json'], 'areas', ['main.ts']],
  server: [['office'], ['families'], 'areas', ['modules', 'modules.ts'], ['main.ts', 'commands', 'sample', 'bench']],
}

/** Whether the house's order lets a file of the phone, the server or the wire import another. */
function mayImport(from: string, to: string): boolean {
  const [side, folder] = from.split('/')
  const [otherSide, otherFolder] = to.split('/')
  if (side !== otherSide) return otherSide === 'wire'
  if (side === 'wire' || folder === otherFolder || from === 'phone/pages/routes.ts') return true
  const areas = floors[side].indexOf('areas')
  const floorOf = (name: string) => {
    const floor = floors[side].findIndex((names) => names !== 'areas' && names.includes(name))
    return floor < 0 ? areas : floor
  }
  return floorOf(folder) === areas ? floorOf(otherFolder) < areas : floorOf(otherFolder) <= floorOf(folder)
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
  ['server/office/http.ts', `import { modules } from '../modules'`],
  ['server/office/counts.ts', `import { Road } from '../families/road'`],
  ['server/families/road.ts', `import { leaves } from '../requests/leave'`],
  ['server/requests/leave.ts', `import { staff } from '../admin/staff'`],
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
