import { mkdtemp, readdir, readFile, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { openSettingsStore } from './settings-store.ts'

test('settings come back with their key only, and nothing is lost with another one', async () => {
  const directory = await mkdtemp(join(tmpdir(), 'settings-'))
  onTestFinished(() => rm(directory, { recursive: true }))
  const path = join(directory, 'store')

  const store = await openSettingsStore(path, 'key')
  await Promise.all([
    store.set('restova-SUBSCRIPTION.state', 'BACKUP_DONE'),
    store.set('restova-v1\\.2', 'true'),
    store.set('restova.__proto__.x', 'polluted'),
  ])
  const written = await readFile(path)
  expect(written.includes('BACKUP_DONE')).toBe(false)

  const expected = { 'restova-SUBSCRIPTION': { state: 'BACKUP_DONE' }, 'restova-v1.2': 'true' }
  expect((await openSettingsStore(path, 'key')).snapshot()).toEqual(expected)

  expect((await openSettingsStore(path, 'other')).snapshot()).toEqual({})
  const [kept = ''] = await readdir(directory)
  expect(await readFile(join(directory, kept))).toEqual(written)
})
