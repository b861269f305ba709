// @vitest-environment jsdom
import { cleanup, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import {
  makeTestAccount,
  makeTestTokenAccount,
  testToken,
} from '#core/accounts/account-fixtures.ts'
import { setCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import { useReleaseTourGate } from '#renderer/engagement/tours/use-release-tour-gate.ts'
import { appDataStorage } from '#renderer/screens/firmware/app-data-storage.ts'
import { useKeepScreenAwake } from '#renderer/shell/bridge/use-keep-screen-awake.ts'
import { restovaStateByIdSelector } from '#renderer/shell/restova/restova-state.slice.ts'
import { useRestovaBannerState } from '#renderer/shell/restova/use-restova-banner-state.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { setHasSeenQ3Tour } from '#renderer/shell/store/settings/settings.slice.ts'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import { openAccountActionForCurrency } from './open-account-action.ts'

let store = createStore()
const wrapper = ({ children }: { children: ReactNode }) => (
  <Provider store={store}>{children}</Provider>
)
beforeEach(() => {
  store = createStore()
})
afterEach(cleanup)

it('lets the screen sleep again, also when the hold is granted after the end', async () => {
  const held = new Set<number>()
  const grants: (() => void)[] = []
  startFakeMainProcess({
    'power:keep-awake': () =>
      new Promise<number>(resolve => {
        const id = grants.length
        grants.push(() => {
          held.add(id)
          resolve(id)
        })
      }),
    'power:release': id => void held.delete(id),
  })
  const { rerender, unmount } = renderHook(useKeepScreenAwake, { initialProps: true })
  await waitFor(() => expect(grants).toHaveLength(1))
  grants[0]?.()
  await waitFor(() => expect(held).toEqual(new Set([0])))
  rerender(false)
  await waitFor(() => expect(held.size).toBe(0))

  rerender(true)
  await waitFor(() => expect(grants).toHaveLength(2))
  unmount()
  grants[1]?.()
  expect(held.size).toBe(1)
  await waitFor(() => expect(held.size).toBe(0))
})

const account = makeTestAccount('0x1')
const tokenAccount = makeTestTokenAccount(account)
const parent = { ...account, subAccounts: [tokenAccount] }

function makeContext() {
  const openAddAccountFlow = vi.fn()
  const openAssetFlow = vi.fn()
  const openSendFlow = vi.fn()
  const { dispatch } = store
  return { dispatch, accounts: [parent], openAddAccountFlow, openAssetFlow, openSendFlow }
}

it('follows a request as far as it can be understood', async () => {
  setCryptoAssetsStore({
    findTokenById: async (id: string) => {
      if (id === testToken.id) return testToken
      throw new Error('offline')
    },
  } as never)
  const context = makeContext()
  const open = (...request: [action: 'send' | 'receive', currencyId?: string, amount?: unknown]) =>
    openAccountActionForCurrency(request[0], request[1], 'to', request[2], context)

  await open('send', undefined, '1.5')
  await open('send', testToken.id, { not: 'a text' })
  expect(context.openSendFlow.mock.calls).toEqual([
    [{ recipient: 'to', amount: '1.5' }],
    [{ recipient: 'to', amount: undefined, account: tokenAccount, parentAccount: parent }],
  ])

  await open('receive', testToken.id, '1.5')
  const { data } = store.getState().modals.MODAL_RECEIVE as { data: { amount: unknown } }
  expect(data).toMatchObject({ account: tokenAccount, shouldUseReceiveOptions: false })
  expect(String(data.amount)).toBe('1500000')

  await open('send', 'nonsense')
  expect(context.openAssetFlow).toHaveBeenCalledOnce()
})

it('goes on with an account that had to be added first', async () => {
  const context = { ...makeContext(), accounts: [] }
  await openAccountActionForCurrency('send', 'ethereum', undefined, undefined, context)
  const [currency, goOn] = context.openAddAccountFlow.mock.lastCall ?? []
  expect(currency.id).toBe('ethereum')
  goOn(tokenAccount, parent)
  expect(context.openSendFlow.mock.lastCall).toMatchObject([{ parentAccount: parent }])
})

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

it('keeps a dismissed reminder of the backup away after a restart', async () => {
  const kept = new Map<string, unknown>()
  startFakeMainProcess({ 'zvk-store:set': (key, value) => void kept.set(key, value) })
  const id = 'restova-test'
  renderHook(() => useRestovaBannerState(id), { wrapper }).result.current.dismissBanner()
  await waitFor(() => expect(kept.get('restova-test-DISPLAY_BANNER')).toBe('false'))

  store = createStore()
  renderHook(() => useRestovaBannerState(id), { wrapper })
  expect(restovaStateByIdSelector(id)(store.getState()).displayBanner).toBe(false)
})

it('holds other prompts back until the start after a release tour', () => {
  const value = { enabled: true, params: { variant: 'q3_a' as const } }
  store.dispatch(setOverride({ key: 'releaseTour', value }))
  const first = renderHook(useReleaseTourGate, { wrapper })
  store.dispatch(setHasSeenQ3Tour(true))
  first.rerender()
  expect(first.result.current).toBe(false)
  expect(renderHook(useReleaseTourGate, { wrapper }).result.current).toBe(true)
})
