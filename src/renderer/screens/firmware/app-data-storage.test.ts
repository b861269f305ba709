// @vitest-environment jsdom
import { expect, it } from 'vitest'
import { appDataStorage } from './app-data-storage.ts'

it('gives back the data of a device app, and says what is wrong with a damaged entry', () => {
  const backup = {
    appDataInfo: { size: 1, dataVersion: 1, hasSettings: true, hasData: false, hash: 'aa' },
    appData: 'ff',
  }
  appDataStorage.setItem('app', backup)
  expect(appDataStorage.getItem('app')).toEqual(backup)
  localStorage.setItem('app', '{')
  expect(() => appDataStorage.getItem('app')).toThrow('Cannot parse the data(SyntaxError).')
  localStorage.setItem('app', '{"appData":"ff"}')
  expect(() => appDataStorage.getItem('app')).toThrow('Invalid data type.')
  appDataStorage.removeItem('app')
  expect(appDataStorage.getItem('app')).toBeNull()
})
