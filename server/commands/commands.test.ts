/*
 * Runs the backup and password commands as processes of their own against offices opened by the
 * tests, then opens the resulting folders to see what they hold. The first test copies an office
 * while two phones write to it, and the second resets a password in one that is closed.
 */
import { execFile } from 'node:child_process'
import { existsSync, readdirSync } from 'node:fs'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { expect, inject, test } from 'vitest'
import { askForLeave } from '../../tests/asking'
import { Client, contentsOf, openOffice } from '../../tests/office'
import { png, store } from '../../tests/pictures'
import { shelve } from '../../tests/product-shelf'
import { lockFolder } from '../office/lock'
import { fillWork } from '../sample/at-work'
import { sample, samplePassword } from '../sample/organisation'

/**
 * `MUHE_DATA` points the command at the test's folder. When it exits with a failure the promise
 * rejects, and the error's message includes what was written to stderr, which is what the
 * `toThrow` checks match.
 */
const run = (command: string, folder: string, argument: string) =>
  promisify(execFile)(process.execPath, ['--import', 'tsx', `server/commands/${command}.ts`, argument], {
    env: { ...process.env, MUHE_DATA: folder },
  })
const login = (phone: Client, yhm: string, mm: string) => phone.call('xt/yhx', 'yhmlogin', { yhm, mm, cid: '' })

test('a backup that is made while people work opens as an office, with all that was answered before', async () => {
  const { office, signIn } = await openOffice()
  await fillWork(office)
  const employee = signIn(sample.employee.dlm)
  const fj = await store(employee, 'qjfj')
  const product = { jbxx_cpmc: '备份一号', zhqr_zjhzry: 'pay / 口令-4711' }
  shelve(office, product)
  const target = join(inject('dataFolders'), 'backups', 'monday')
  const before = contentsOf(office).records.length

  let isCopying = true
  const working = ['zhangwei', 'liuyang'].map(signIn).map(async (phone) => {
    let writes = 0
    // Each round adds an item, looks up its id and deletes it, so the database is written to all
    // the while but doesn't grow.
    for (; isCopying; writes++) {
      const item = { mc: '车票', je: 1, id: '', pc: '', dlyhm: phone.key }
      const pc = (await phone.call('cw/bxglx', 'bxsxadd', item)).slice(2)
      const [{ ggid }] = await phone.call('cw/bxglx', 'bxsxxgcx', { pc })
      await phone.call('cw/bxglx', 'bxsxdelete', { ggid, dlyhm: phone.key })
    }
    return writes
  })
  // Ends the loops even when the backup fails, or the phones would write on after the test.
  await run('backup', office.folder, target).finally(() => (isCopying = false))
  // Shows that both phones got their answers during the copy: a backup that blocked the office
  // would leave them with few rounds.
  expect(Math.min(...(await Promise.all(working)))).toBeGreaterThan(5)
  // The copy has to stand alone, without SQLite's side files or the lock of the running office.
  expect(readdirSync(target).filter((name) => /-wal|-shm|\.lock/.test(name))).toEqual([])

  const restored = await openOffice({ from: target })
  const { $client } = restored.office.db
  expect([$client.pragma('integrity_check', { simple: true }), $client.pragma('foreign_key_check')]).toEqual(['ok', []])
  expect(contentsOf(restored.office).records.length).toBeGreaterThanOrEqual(before)
  expect(await login(restored.nobody, sample.employee.dlm, samplePassword)).toMatch(/^TT/)
  expect(await askForLeave(restored.signIn(sample.employee.dlm), sample.manager)).toBe('cg')
  const picture = await restored.nobody.request(`qjfj/${employee.yhm}/${fj}`)
  expect(Buffer.from(await picture.arrayBuffer())).toEqual(png)
  const reader = restored.signIn(sample.productManager.dlm)
  const products = await reader.call('wd/zhglx', 'sptgwdcxzhxx', { yhm: reader.yhm })
  expect(products).toContainEqual(expect.objectContaining(product))

  await expect(run('backup', office.folder, target)).rejects.toThrow('exists already')
  await expect(run('backup', office.folder, join(office.folder, 'copy'))).rejects.toThrow('inside the data folder')
  // The refusal must come before anything is created.
  expect(existsSync(join(office.folder, 'copy'))).toBe(false)
})

test('who has the data folder gives an account a new password, and the log says so', async () => {
  const closed = await openOffice()
  const { dlm, xm } = sample.administrator
  const { yhm, key } = closed.signIn(dlm)
  // The command needs the folder's lock for itself, so the office has to be closed first.
  await closed.close()
  const { folder } = closed.office
  await expect(run('password', folder, 'nobody')).rejects.toThrow('Nobody has the login name')
  // Takes the last word of the output, so the command's sentence must end with the password.
  const password = (await run('password', folder, dlm)).stdout.trim().split(' ').at(-1)!

  const { office, address, nobody } = await openOffice({ from: folder })
  // The key from before the reset must be dead, not just the old password.
  await expect(new Client(address, yhm, key).call('xt/ygglx', 'dspcountcx', { yhm })).rejects.toThrow('401')
  expect(contentsOf(office).operation_log.at(-1)).toMatchObject({ cz: '在服务器上重置密码', about: xm })
  expect(await login(nobody, dlm, samplePassword)).not.toMatch(/^TT/)
  expect(await login(nobody, dlm, password)).toMatch(/^TT/)

  // Holding the lock in this process plays the part of an open office, so `ownOffice` stops with
  // its advice.
  lockFolder(office.folder)
  await expect(run('password', office.folder, dlm)).rejects.toThrow('Close it for a moment')
})
