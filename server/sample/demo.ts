import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { Office } from '../office/office'
import { open } from '../office/opening'
import { fillSample, samplePassword } from './organisation'

const folder = mkdtempSync(join(tmpdir(), 'muhe-demo-'))
process.once('exit', () => rmSync(folder, { recursive: true, force: true }))
process.once('SIGHUP', () => process.exit())

const office = new Office(folder)
console.log(`\nNothing that you do here is kept. Everybody's password is ${samplePassword}:\n`)
for (const { dlm, xm, role } of await fillSample(office)) console.log(`  ${dlm.padEnd(16)}${xm}，${role}`)
await open(office)
