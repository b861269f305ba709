import { afterEach, expect, it, vi } from 'vitest'
import {
  makeTestAccount,
  makeTestTokenAccount,
  testToken,
} from '#core/accounts/account-fixtures.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { createStore } from '../create-store.ts'
import { addDevice } from '../devices.slice.ts'
import { accountUnitSelector, currencySettingsSelector } from './currency-settings.ts'
import {
  devicePictureUpdated,
  importSettings,
  purgeAnonymousUserNotifications,
  setAnonymousUserNotifications,
  setLanguage,
  updateCurrencySettings,
} from './settings.slice.ts'
import { localeSelector, usedDeviceModelIdsSelector } from './settings-selectors.ts'

afterEach(() => vi.unstubAllGlobals())

it('shares nothing before the user agrees', () => {
  const { shareAnalytics, sharePersonalized, reportErrors } = createStore().getState().settings
  expect([shareAnalytics, sharePersonalized, reportErrors]).toEqual([false, false, false])
})

it.each<[name: string, stored: unknown]>([
  ['nothing', undefined],
  ['another kind of value', 'encrypted'],
  ['garbled fields', { theme: 7, selectedTimeRange: 'decade', lastSeenDevice: { modelId: 'x' } }],
])('starts with usable settings from %s', (_, stored) => {
  const store = createStore()
  const initial = store.getState().settings
  store.dispatch(importSettings(stored))
  expect(store.getState().settings).toEqual(initial)
})

it('keeps the settings of a newer version', () => {
  const store = createStore()
  store.dispatch(importSettings({ discreetMode: true, colourOfTheMoon: 'red' }))
  store.dispatch(setLanguage('en'))
  expect(store.getState().settings).toMatchObject({ discreetMode: true, colourOfTheMoon: 'red' })
})

it('takes over every setting that it stored', () => {
  const store = createStore()
  store.dispatch(addDevice({ deviceId: 'a', modelId: 'tavro', wired: true }))
  store.dispatch(updateCurrencySettings({ key: 'BTC', value: { confirmationsNb: 3, unit } }))
  store.dispatch(devicePictureUpdated({ imageHash: 'ab', imageSize: 9 }))
  const { settings } = store.getState()
  const next = createStore()
  next.dispatch(importSettings(JSON.parse(JSON.stringify(settings))))
  expect(next.getState().settings).toEqual(settings)
  expect(usedDeviceModelIdsSelector(next.getState())).toEqual(['tavro'])
})

const bitcoin = getCryptoCurrencyById('bitcoin')
const unit = bitcoin.units[1] as Unit

it('shows amounts in the chosen unit, but not those of a token that borrows the ticker', () => {
  const store = createStore()
  store.dispatch(updateCurrencySettings({ key: 'BTC', value: { confirmationsNb: 3, unit } }))
  const state = store.getState()
  expect(accountUnitSelector(state, makeTestAccount('x', { currency: bitcoin }))).toBe(unit)
  expect(currencySettingsSelector(state.settings, bitcoin).confirmationsNb).toBe(3)

  const token = { ...testToken, ticker: 'BTC' }
  const account = makeTestTokenAccount(makeTestAccount('0x1'), { token })
  expect(accountUnitSelector(state, account)).toBe(token.units[0])
})

it.each([
  ['en-GB', null, 'en-GB'],
  ['de-CH', null, 'en-CH'],
  ['pt-BR', null, 'en-DE'], // the same digits, as there is no English of Brazil
  ['fr-CH', 'de', 'en-DE'],
  ['en-u-va-posix', null, 'en-US'],
  ['sv-SE', null, 'en-US'],
] as const)('on a system in %s with the language %s, writes as in %s', (system, chosen, locale) => {
  vi.stubGlobal('location', { search: `?appLocale=${system}` })
  const store = createStore()
  store.dispatch(setLanguage(chosen))
  expect(localeSelector(store.getState())).toBe(locale)
})

it('forgets seen cards when they are gone, but not that the offer of a device was seen', () => {
  const store = createStore()
  const notifications = { gone: 9e15, shown: 1, TPAUpsell: 1 }
  store.dispatch(setAnonymousUserNotifications({ notifications }))
  store.dispatch(purgeAnonymousUserNotifications(['shown', 'new']))
  const { anonymousUserNotifications } = store.getState().settings
  expect(anonymousUserNotifications).toEqual({ shown: 1, TPAUpsell: 1 })
})
