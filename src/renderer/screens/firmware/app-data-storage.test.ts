// @vitest-environment jsdom
import { expect, it } from 'vitest'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import { appDataStorage } from './app-data-storage.ts'

const backup = {
  appDataInfo: { size: 1, dataVersion: 1, hasSettings: true, hasData: false, hash: 'aa' },
  appData: 'ff',
}

it('keeps the data of a device app in the database, and finds that of earlier versions', async () => {
  const { data } = startFakeMainProcess()
  localStorage.setItem('Game 2.0', JSON.stringify(backup))
  expect(await appDataStorage.getItem('Game 2.0')).toEqual(backup)

  const newer = { ...backup, appData: '00' }
  await appDataStorage.setItem('Game 2.0', newer)
  expect(await appDataStorage.getItem('Game 2.0')).toEqual(newer)
  expect(data).toEqual({ 'app-data': { 'Game 2.0': newer } })
  await appDataStorage.removeItem('Game 2.0')
  expect(await appDataStorage.getItem('Game 2.0')).toBeNull()
})

it.each([
  ['a newer', { keptAt: 3 }, 3],
  ['an older', { keptAt: 1 }, 2],
  ['an undated', {}, 2],
])('compares %s copy that an earlier version has left', async (_which, date, expected) => {
  startFakeMainProcess()
  await appDataStorage.setItem('Game', { ...backup, keptAt: 2 })
  localStorage.setItem('Game', JSON.stringify({ ...backup, ...date }))
  expect(await appDataStorage.getItem('Game')).toEqual({ ...backup, keptAt: expected })
})

it('says what is wrong with a damaged entry', async () => {
  startFakeMainProcess()
  localStorage.setItem('app', '{')
  await expect(appDataStorage.getItem('app')).rejects.toThrow('Cannot parse the data(SyntaxError).')
  localStorage.setItem('app', '{"appData":"ff"}')
  await expect(appDataStorage.getItem('app')).rejects.toThrow('Invalid data type.')
  await appDataStorage.removeItem('app')
  expect(await appDataStorage.getItem('app')).toBeNull()
})
