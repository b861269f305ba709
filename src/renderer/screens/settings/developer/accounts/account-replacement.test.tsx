// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { Provider } from 'react-redux'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { SceneSurroundings } from '#design/gallery/scene-surroundings.tsx'
import { setTrustchain } from '#packages/wallet-sync/key-ring-sdk/store/trustchain.slice.ts'
import type { AccountWithUserData } from '#renderer/shell/persistence/accounts/stored-account.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import { readAppFile } from './read-app-file.ts'
import { useAccountReplacement } from './use-account-replacement.tsx'

let store: AppStore
beforeEach(() => {
  startFakeMainProcess()
  store = createStore()
  render(
    <Provider store={store}>
      <SceneSurroundings scheme="light">
        <Replacement />
      </SceneSurroundings>
    </Provider>,
  )
})
afterEach(cleanup)

function Replacement() {
  const { ask, view } = useAccountReplacement()
  const account = makeTestAccount('0x1')
  const pair: AccountWithUserData = [account, { id: account.id, name: '', starredIds: [] }]
  return (
    <>
      <button type="button" onClick={() => ask({ makeAccounts: async () => [pair] })}>
        Ask
      </button>
      {view}
    </>
  )
}
const press = async (name: string) => fireEvent.click(await screen.findByRole('button', { name }))

test('accounts are replaced only with a yes to what will be lost', async () => {
  await press('Ask')
  await screen.findByText(/history of your swaps and payments that still wait are lost/)
  await press('Cancel')
  expect(store.getState().accounts).toEqual([])
  await press('Ask')
  await press('Replace them')
  await screen.findByText('1 account is there now.')
  expect(store.getState().accounts).toHaveLength(1)
})

test('accounts that other devices have too are never replaced', async () => {
  await press('Ask')
  act(() => {
    const trustchain = { rootId: 'root', walletSyncEncryptionKey: '00', applicationPath: "m/0'" }
    store.dispatch(setTrustchain(trustchain))
  })
  await press('Replace them')
  await screen.findByText(/kept alike on your other devices/)
  expect(store.getState().accounts).toEqual([])
})

test('of a foreign file’s settings only those are taken that change how things look', async () => {
  const settings = {
    theme: 'dark',
    counterValue: 'EUR',
    shareAnalytics: true,
    autoLockTimeout: -1,
    catalogProvider: 'https://apps.test',
    experimentalValues: { DISABLE_TRANSACTION_BROADCAST: true },
  }
  const accounts = [null, { version: 99, data: { name: 'New', currencyId: 'bitcoin' } }]
  expect(await readAppFile({ data: { accounts, settings } })).toEqual({
    accounts: [],
    failedEntries: [
      { name: '?', reason: expect.any(String) },
      { name: 'New', reason: 'A newer version stored it' },
    ],
    settings: { theme: 'dark', counterValue: 'EUR' },
  })
  for (const value of [null, {}, [], { data: 5 }]) expect(await readAppFile(value)).toBe('no data')
  expect(await readAppFile({ data: { accounts: 'c2VjcmV0' } })).toBe('encrypted')
})
