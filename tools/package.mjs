// Builds the app's update package and puts it where the office offers it to phones with an older version.

import { mkdirSync, readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { dataFolder, sign } from './publisher.mjs'
import { ensureBuilt, ensureInstalled } from './steps.mjs'

const { versionName } = JSON.parse(readFileSync('phone/manifest.json', 'utf8'))
if (!/^\d+$/.test(versionName)) {
  console.error(`Phones compare the versionName in phone/manifest.json, so it must be a number: ${versionName}`)
  process.exit(1)
}
if (!(await ensureInstalled()) || !(await ensureBuilt())) process.exit(1)

const content = await zipOf('dist/phone')
const folder = join(dataFolder, 'appwgt')
const file = join(folder, `muhe-${versionName}.wgt`)
mkdirSync(folder, { recursive: true, mode: 0o700 })
// Under another name until it is whole: phones may ask at any moment.
writeFileSync(`${file}.new`, Buffer.concat([sign(content), content]))
renameSync(`${file}.new`, file)
console.log(`Version ${versionName} is offered to phones from now on: ${file}`)

async function zipOf(folder) {
  const { zipSync } = await import('fflate')
  const files = readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile() && !/^\.|\.(br|gz)$/.test(entry.name))
    .map((entry) => join(entry.parentPath ?? entry.path, entry.name))
  return zipSync(Object.fromEntries(files.map((name) => [name.slice(folder.length + 1), readFileSync(name)])))
}
