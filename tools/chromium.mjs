/*
 * Finds a Chromium for the tests and, where it can, installs one. The search reads the environment
 * afresh at each call, so it can be repeated after an installation.
 */
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { run } from './steps.mjs'

/** The browser for the tests: the one that CHROMIUM names, or the first found on the PATH. */
export function findChromium() {
  const folders = (process.env.PATH ?? '').split(delimiter)
  // Names come before folders: a chromium in the last folder is preferred to a google-chrome in
  // the first.
  const files = ['chromium', 'chromium-browser', 'google-chrome'].flatMap((name) => folders.map((f) => join(f, name)))
  return process.env.CHROMIUM ?? files.find(existsSync)
}

export async function ensureChromium() {
  if (findChromium()) return true
  // Installing needs root and apt. Where getuid doesn't exist, as on Windows, the comparison fails
  // too and the advice is printed.
  if (process.getuid?.() !== 0 || !existsSync('/usr/bin/apt-get')) {
    console.error('The tests need a Chromium. Install one (on Debian: apt install chromium fonts-noto-cjk),')
    console.error('or set CHROMIUM to the path of its program.')
    return false
  }
  console.log('Installing Chromium for the tests …')
  process.env.DEBIAN_FRONTEND = 'noninteractive'
  // Installs only if the update succeeded, and the result of the last step run is the answer.
  return (await run('apt-get', 'update', '-qq')) && run('apt-get', 'install', '-qq', 'chromium', 'fonts-noto-cjk')
}
