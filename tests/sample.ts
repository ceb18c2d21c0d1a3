import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { TestProject } from 'vitest/node'
import { modules } from '../server/modules'
import { Office } from '../server/office/office'
import { fillSample } from '../server/sample/organisation'

declare module 'vitest' {
  interface ProvidedContext {
    /** Holds the data folders of this run: "sample", which is never opened again, and the copies of it. */
    dataFolders: string
  }
}

/** Makes the sample organisation once for all test files, and clears up after them. */
export default async function setup(project: TestProject) {
  const folders = mkdtempSync(join(tmpdir(), 'muhe-tests-'))
  const office = new Office(join(folders, 'sample'), modules)
  await fillSample(office)
  office.close()
  project.provide('dataFolders', folders)
  return () => rmSync(folders, { recursive: true, force: true })
}
