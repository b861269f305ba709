import { afterEach, describe, expect, it } from 'vitest'
import {
  makeTestAccount,
  makeTestOperation,
  makeTestTokenAccount,
} from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { wipe } from '#core/countervalues/countervalues.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { setEnv } from '#core/env/env.ts'
import { TransportId } from '#device/transports/transport.ts'
import {
  hasUnreadOperationsSelector,
  initHistory,
  markOperationsAsSeen,
} from '#renderer/screens/history/history.slice.ts'
import {
  restovaStateByIdSelector,
  setDisplayBanner,
  setRestovaState,
} from '#renderer/shell/restova/restova-state.slice.ts'
import {
  addExtraTrackingPairs,
  extraTrackingPairsSelector,
} from '#renderer/shell/sync/extra-tracking.slice.ts'
import { replaceAccounts } from '../accounts/accounts.slice.ts'
import { createStore } from '../create-store.ts'
import { addDevice } from '../devices.slice.ts'
import { importSettings, recordContentCardDismissal } from '../settings/settings.slice.ts'
import {
  awarenessModalCardByCampaignSelector,
  awarenessModalCardSelector,
  dismissedAwarenessIdsSelector,
  setGenericAwarenessModalContentCards,
} from './awareness-modal.slice.ts'
import {
  coinConfigOverridesSelector,
  parseCoinConfigOverrides,
  setCoinConfigOverride,
} from './coin-config-overrides.slice.ts'
import {
  type KnownDevice,
  knownDevicesSelector,
  persistedKnownDevicesSelector,
  seedMockServerKnownDevice,
  storedKnownDevices,
} from './known-devices.slice.ts'
import {
  closeDialog,
  modularDialogPresentationSelector,
  openDialog,
  resetModularDialogState,
  setSearchedValue,
} from './modular-dialog.slice.ts'

describe('known devices', () => {
  const connected = { deviceId: 'usb', modelId: 'tavro', wired: true } as const
  const known = (
    name: string | null,
    transport: KnownDevice['transport'] = TransportId.webHid,
  ) => ({
    transport,
    deviceModelId: 'tavro' as const,
    id: '',
    name,
  })
  afterEach(() => setEnv('IMITRA_API_PORT', ''))

  it('has one of each model, under its last name', () => {
    const store = createStore()
    store.dispatch(addDevice({ ...connected, deviceName: 'Mine' }))
    store.dispatch(addDevice(connected))
    expect(knownDevicesSelector(store.getState())).toEqual([known('Mine')])
  })

  it('lets the mock server stand in for its model', () => {
    const store = createStore()
    for (const name of ['first', 'second'])
      store.dispatch(seedMockServerKnownDevice(known(name, TransportId.mockServer)))
    store.dispatch(addDevice(connected))
    expect(knownDevicesSelector(store.getState())).toEqual([
      known('second', TransportId.mockServer),
    ])
  })

  it('comes back from the database, without what was there for one run', () => {
    const store = createStore()
    const unchanged = persistedKnownDevicesSelector(store.getState())
    store.dispatch(
      seedMockServerKnownDevice({ ...known('m', TransportId.mockServer), deviceModelId: 'mirel' }),
    )
    expect(storedKnownDevices.select(store.getState())).toBe(unchanged)

    store.dispatch(addDevice(connected))
    const stored = structuredClone(persistedKnownDevicesSelector(store.getState()))
    const restored = createStore()
    restored.dispatch(storedKnownDevices.restore(stored) as ReturnType<typeof addDevice>)
    expect(knownDevicesSelector(restored.getState())).toEqual([known(null)])
  })

  it('is the emulator alone while there is one', () => {
    const store = createStore()
    store.dispatch(addDevice(connected))
    setEnv('IMITRA_API_PORT', '9998')
    store.dispatch(importSettings({}))
    expect(knownDevicesSelector(store.getState())).toEqual([
      { ...known(null, TransportId.emulator), deviceModelId: 'pelloB' },
    ])
  })
})

it('tells of unread operations only once the user has looked, and not of planted ones', () => {
  const store = createStore()
  const account = makeTestAccount('0x1')
  const token = makeTestTokenAccount(account)
  const planted = makeTestOperation(token.id, { date: new Date(), value: new BigNumber(0) })
  const real = { ...planted, value: new BigNumber(1) }
  const hasUnread = (operation: typeof real, lastSeenOperationDate: string) => {
    store.dispatch(
      replaceAccounts([{ ...account, subAccounts: [{ ...token, operations: [operation] }] }]),
    )
    if (lastSeenOperationDate) store.dispatch(initHistory({ lastSeenOperationDate }))
    return hasUnreadOperationsSelector(store.getState())
  }
  expect(hasUnread(real, '')).toBe(false)
  expect(hasUnread(real, '2020-01-01')).toBe(true)
  expect(hasUnread(planted, '2020-01-01')).toBe(false)
  expect(hasUnread(real, 'no date')).toBe(false)
  store.dispatch(markOperationsAsSeen())
  expect(hasUnreadOperationsSelector(store.getState())).toBe(false)
})

it('keeps overrides away from the keys that every object has', () => {
  const store = createStore()
  for (const key of ['constructor', '__proto__', 'coin'])
    store.dispatch(setCoinConfigOverride({ key, value: { a: 1 } }))
  expect(Object.entries(coinConfigOverridesSelector(store.getState()))).toEqual([
    ['coin', { a: 1 }],
  ])
  store.dispatch(setCoinConfigOverride({ key: 'coin' }))
  expect(coinConfigOverridesSelector(store.getState())).toEqual({})

  expect(parseCoinConfigOverrides(JSON.parse('{"__proto__":{"a":1},"b":2}'))).toEqual({ b: 2 })
  expect([[], new Date(), 'text', null].map(parseCoinConfigOverrides)).toEqual([
    null,
    null,
    null,
    null,
  ])
})

it('tracks each extra pair once, until the rates are wiped', () => {
  const store = createStore()
  const [from, to] = ['bitcoin', 'ethereum'].map(getCryptoCurrencyById) as [never, never]
  const pair = { from, to, startDate: new Date() }
  store.dispatch(addExtraTrackingPairs([pair, { ...pair }]))
  const tracked = extraTrackingPairsSelector(store.getState())
  expect(tracked).toEqual([pair])
  store.dispatch(addExtraTrackingPairs([{ ...pair }]))
  expect(extraTrackingPairsSelector(store.getState())).toBe(tracked)
  store.dispatch(wipe())
  expect(extraTrackingPairsSelector(store.getState())).toEqual([])
})

it('remembers what the user searched for after the asset dialog is closed', () => {
  const store = createStore()
  store.dispatch(setSearchedValue('bit'))
  store.dispatch(openDialog({ presentation: 'embedded' }))
  expect(modularDialogPresentationSelector(store.getState())).toBe('embedded')
  store.dispatch(closeDialog())
  expect(store.getState().modularDialog).toMatchObject({ searchedValue: 'bit', dialogParams: null })
  store.dispatch(resetModularDialogState())
  expect(store.getState().modularDialog.searchedValue).toBeUndefined()
})

it('shows no card that the user has dismissed', () => {
  const store = createStore()
  const cards = ['App_Start_1', 'offer'].map(id => ({ id, layout: 'Prompt' }))
  const pick = (campaign: string) =>
    awarenessModalCardByCampaignSelector(store.getState())(campaign)
  store.dispatch(setGenericAwarenessModalContentCards(cards))
  expect(awarenessModalCardSelector(store.getState())).toBe(cards[0])
  expect(pick('offer')).toBe(cards[1])
  for (const id of ['offer', 'APP_START_0', 'elsewhere', 'App_Start_1'])
    store.dispatch(recordContentCardDismissal({ id, timestamp: 1 }))
  expect(awarenessModalCardSelector(store.getState())).toBeUndefined()
  expect(pick('offer')).toBeUndefined()
  expect(dismissedAwarenessIdsSelector(store.getState())).toEqual([
    'APP_START_0',
    'App_Start_1',
    'offer',
  ])
})

it('keeps a hidden backup banner hidden when the subscription changes', () => {
  const store = createStore()
  store.dispatch(setDisplayBanner({ restovaId: 'a', displayBanner: false }))
  store.dispatch(setRestovaState({ restovaId: 'a', subscriptionState: 'BACKUP_DONE' }))
  const read = (id: string) => restovaStateByIdSelector(id)(store.getState())
  expect(read('a')).toEqual({ subscriptionState: 'BACKUP_DONE', displayBanner: false })
  expect(read('b')).toEqual({ subscriptionState: 'NO_SUBSCRIPTION', displayBanner: true })
})
