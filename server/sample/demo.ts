/*
 * Starts an office in a temporary folder, fills it with the sample organisation and then its work,
 * prints the logins and opens it. The organisation must come first, because the work is done by
 * its people.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { modules } from '../modules'
import { Office } from '../office/office'
import { open } from '../office/opening'
import { fillSample, samplePassword } from './organisation'
import { fillWork } from './at-work'

const folder = mkdtempSync(join(tmpdir(), 'muhe-demo-'))
process.once('exit', () => rmSync(folder, { recursive: true, force: true }))
// A hangup would end the process without the exit event; exiting explicitly lets the folder be
// removed.
process.once('SIGHUP', () => process.exit())

const office = new Office(folder, modules)
const people = await fillSample(office)
await fillWork(office)
console.log(`\nNothing that you do here is kept. Everybody's password is ${samplePassword}:\n`)
for (const { dlm, xm, role } of people) console.log(`  ${dlm.padEnd(16)}${xm}，${role}`)
await open(office)
