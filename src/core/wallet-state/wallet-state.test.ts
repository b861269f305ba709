import { combineSlices, configureStore } from '@reduxjs/toolkit'
import { expect, it } from 'vitest'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import {
  accountRawToUserData,
  addUserDataToAccountRaw,
  toAccountRaw,
} from '#core/accounts/account-raw.ts'
import { buildAddAccountsAction } from '#core/accounts/add-accounts.ts'
import {
  bulkSetAccountNames,
  initFromUserData,
  selectAccountName,
  setAccountName,
} from './account-names.ts'
import {
  initStarredFromIds,
  isStarredAccountSelector,
  setAccountStarred,
} from './starred-accounts.ts'
import { updateRecentAddresses, walletSyncUpdate } from './synced-data.ts'
import {
  exportAccountUserData,
  exportWalletState,
  importWalletState,
  walletState,
  walletStateSelector,
} from './wallet-state.ts'

const parent = makeTestAccount('0xab')
const tokenAccount = makeTestTokenAccount(parent)
const account = { ...parent, subAccounts: [tokenAccount] }
const makeStore = () =>
  configureStore({
    reducer: combineSlices(walletState),
    middleware: defaults => defaults({ serializableCheck: false }),
  })

it('keeps the names that the user chose', () => {
  const { dispatch, getState } = makeStore()
  const nameNow = () => selectAccountName(walletStateSelector(getState()).accountNames, account)
  expect(nameNow()).toBe('Ethereum 1')
  dispatch(setAccountName(account.id, 'Rent'))
  expect(nameNow()).toBe('Rent')
  dispatch(bulkSetAccountNames([[account.id, '']]))
  expect(nameNow()).toBe('Ethereum 1')
  dispatch(
    buildAddAccountsAction({
      existingAccounts: [],
      scannedAccounts: [account],
      selectedIds: [account.id],
      names: { [account.id]: 'Savings' },
    }),
  )
  expect(nameNow()).toBe('Savings')
})

it('finds names and stars again after a restart', async () => {
  const before = makeStore()
  before.dispatch(setAccountName(account.id, 'Rent'))
  before.dispatch(setAccountStarred(tokenAccount.id, true))
  const userData = exportAccountUserData(before.getState().walletState, { account })
  const stored = addUserDataToAccountRaw(await toAccountRaw(account), userData)

  const restored = accountRawToUserData(JSON.parse(JSON.stringify(stored)))
  expect(restored).toEqual({ id: account.id, name: 'Rent', starredIds: [tokenAccount.id] })
  // Older files hold the default names too.
  expect(accountRawToUserData({ ...stored, name: 'Ethereum 1' }).name).toBe('')

  const { dispatch, getState } = makeStore()
  dispatch(initFromUserData([restored, { id: 'no account', name: 'x' }]))
  dispatch(initStarredFromIds([...restored.starredIds, 'no account']))
  expect(getState().walletState).toEqual(before.getState().walletState)
  const isStarred = (accountId: string) =>
    isStarredAccountSelector(getState().walletState, { accountId })
  expect([isStarred(tokenAccount.id), isStarred(account.id)]).toEqual([true, false])
})

it('stores what installations share', () => {
  const before = makeStore()
  before.dispatch(walletSyncUpdate({ data: { accounts: [] }, version: 4 }))
  before.dispatch(updateRecentAddresses({ bitcoin: [{ address: 'a', lastUsed: 1 }] }))
  const stored = exportWalletState(before.getState().walletState)

  const { dispatch, getState } = makeStore()
  dispatch(importWalletState(stored))
  expect(getState()).toEqual(before.getState())
  // Files of older versions hold only the synced state.
  dispatch(importWalletState({ walletSyncState: { data: null, version: 5 } }))
  expect(getState().walletState).toMatchObject({
    walletSyncState: { version: 5 },
    recentAddresses: stored.recentAddresses,
  })
})
