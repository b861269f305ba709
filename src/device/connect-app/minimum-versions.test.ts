import { expect, test } from 'vitest'
import { deviceAppConfig } from '#core/config/definitions/device-apps.ts'
import { listCryptoCurrencies } from '#core/currencies/crypto-currencies.ts'
import { getAppMinVersionFromConfig } from './minimum-versions.ts'

test('every configured minimum is found by the name of its app', () => {
  const apps = new Set(listCryptoCurrencies(true).map(({ managerAppName }) => managerAppName))
  const found = [...apps].filter(app => getAppMinVersionFromConfig(app))
  expect(found).toHaveLength(Object.keys(deviceAppConfig).length)
  expect(getAppMinVersionFromConfig('Cardano ADA', 'pelloA')).toBe('7.1.4')
  expect(getAppMinVersionFromConfig('Cardano ADA', 'pelloB')).toBe('8.0.8')
})
