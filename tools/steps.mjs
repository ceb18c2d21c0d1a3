// What the commands share: a clone gets its packages and the built app when it lacks them.

import { spawn } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { publicKey } from './publisher.mjs'

/** Runs a program in this terminal and tells whether it succeeded. */
export function run(program, ...args) {
  return new Promise((resolve) => {
    const child = spawn(program, args, { stdio: ['ignore', 'inherit', 'inherit'] })
    child.on('error', (error) => {
      console.error(error.message)
      resolve(false)
    })
    child.on('close', (code) => resolve(code === 0))
  })
}

/** A command of an installed package */
export const installed = (name) => join('node_modules', '.bin', name)

export async function ensureInstalled() {
  if (isInstalled()) return true
  console.log('Installing, this takes a minute …')
  return run('npm', 'ci', '--include=dev', '--no-audit', '--no-fund')
}

function isInstalled() {
  const record = 'node_modules/.package-lock.json'
  if (!existsSync(record)) return false
  const packagesOf = (file) => JSON.parse(readFileSync(file, 'utf8')).packages
  const present = packagesOf(record)
  return Object.entries(packagesOf('package-lock.json')).every(
    ([path, { version, optional, devOptional }]) =>
      path === '' || optional || devOptional || present[path]?.version === version,
  )
}

const builtFrom = 'dist/phone/.sources'
/** The build before this one. Phones that opened the app then still ask for its files. */
const earlierBuild = 'dist/phone-earlier'

export async function ensureBuilt() {
  const sources = fingerprint()
  if (isBuiltFrom(sources)) return true
  console.log('Building the app …')
  // Beside the present build, which an open office serves until the new one is whole.
  const fresh = `dist/building-${process.pid}`
  const build = () => run(installed('vite'), 'build', '--logLevel', 'warn', '--outDir', join('..', fresh))
  const built = (await drawPictures()) && (await build())
  if (built) {
    rmSync(earlierBuild, { recursive: true, force: true })
    if (existsSync('dist/phone')) renameSync('dist/phone', earlierBuild)
    renameSync(fresh, 'dist/phone')
    writeFileSync(builtFrom, sources)
  }
  rmSync(fresh, { recursive: true, force: true })
  return built
}

/** A build made by other means leaves no mark, and so is newer than the last one. */
function isBuiltFrom(sources) {
  if (!existsSync(builtFrom) || !existsSync('dist/phone/index.html')) return false
  const isMarked = statSync(builtFrom).mtimeMs >= statSync('dist/phone/index.html').mtimeMs
  return isMarked && readFileSync(builtFrom, 'utf8') === sources
}

export const drawPictures = () => run('node', 'tools/pictures.mjs')

/** Differs whenever a build of the app would. */
function fingerprint() {
  const hash = createHash('sha256').update(publicKey())
  for (const [name, value] of Object.entries(process.env)) if (name.startsWith('VITE_')) hash.update(`${name}=${value}`)
  const places = ['phone', 'wire', 'tools', 'vite.config.ts', 'package-lock.json']
  for (const file of places.flatMap(filesOf)) hash.update(file).update(readFileSync(file))
  return hash.digest('hex')
}

const noSource = /\.(test|d)\.ts$|^phone\/public\/static\//

function filesOf(place) {
  if (statSync(place).isFile()) return [place]
  return readdirSync(place, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map((entry) => join(entry.parentPath ?? entry.path, entry.name))
    .filter((file) => !noSource.test(file))
    .sort()
}
