import { expect, it } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { MADE_UP_TYPE } from '#core/accounts/account-id.ts'
import type { SwapHistoryEntry } from '#core/model/swap-history.ts'
import { bulkSetAccountNames, setAccountName } from '#core/wallet-state/account-names.ts'
import {
  addAccount,
  createTestStore,
  readStored,
  writeAccounts,
  writeWallet,
} from '../testing/test-wallet.ts'
import { selectLocalState, settleAfterStart } from './local-state.ts'

const { id } = makeTestAccount('0x1')

it('takes as an edit only what the user does', () => {
  const store = createTestStore()
  const edits = () => store.getState().syncedEdits
  store.dispatch({ type: 'REPLACE_ACCOUNTS', payload: [makeTestAccount('0x1')] })
  store.dispatch(bulkSetAccountNames([[id, 'from elsewhere']]))
  store.dispatch({ type: 'REPLACE_ACCOUNTS', payload: [] }) // locked, or damaged
  expect(edits()).toEqual({ accounts: {}, accountNames: {}, contacts: {} })

  addAccount(store, '0x1')
  store.dispatch(setAccountName(id, 'Savings'))
  const { accounts, accountNames } = edits()
  expect(accountNames[id]?.value).toBe('Savings')
  store.dispatch(setAccountName(id, ''))
  expect(edits().accountNames[id]).toMatchObject({ value: '' })
  expect(edits().accountNames[id]?.at).toBeGreaterThan(accountNames[id]?.at ?? 0)
  store.dispatch({ type: 'REMOVE_ACCOUNT', payload: { id } })
  expect(edits().accounts[id]).toEqual({
    ...accounts[id],
    at: expect.any(Number),
    removed: true,
  })
})

it('starts from the edits when a crash kept the accounts from being written', () => {
  const store = createTestStore()
  for (const address of ['0x1', '0x2']) addAccount(store, address)
  store.dispatch(setAccountName(id, 'Old'))
  const accounts = writeAccounts(store)
  store.dispatch(setAccountName(id, 'New'))
  store.dispatch({ type: 'REMOVE_ACCOUNT', payload: makeTestAccount('0x2') })

  const restarted = readStored(writeWallet(store), accounts)
  settleAfterStart(restarted)
  expect(writeAccounts(restarted)).toEqual(writeAccounts(store))
  expect(restarted.getState().syncedEdits).toMatchObject(store.getState().syncedEdits)
})

it('leaves contacts and their addresses in their places', () => {
  const store = createTestStore()
  const address = (id: string) => ({
    id,
    currencyId: 'ethereum',
    label: id,
    address: id,
    device: { blockchainFamily: 'evm', chainId: 1, hmacRest: id },
  })
  const [me] = store.getState().contacts.contacts
  const zoe = { id: 'z', name: 'Zoe', addresses: [address('2'), address('1')], isMe: false }
  const ann = { id: 'a', name: 'Ann', addresses: [], isMe: false }
  store.dispatch({ type: 'contacts/change', payload: [me, zoe, ann] })
  settleAfterStart(store)
  expect(store.getState().contacts.contacts).toEqual([me, zoe, ann])
})

it('keeps an account that was removed elsewhere until its swap has come to an end', () => {
  const store = createTestStore()
  const settle = (status: string) => {
    const swapHistory = [{ status } as SwapHistoryEntry]
    store.dispatch({ type: 'REPLACE_ACCOUNTS', payload: [makeTestAccount('0x1', { swapHistory })] })
    settleAfterStart(store)
    return store.getState().accounts.length
  }
  addAccount(store, '0x1')
  store.dispatch({ type: 'REMOVE_ACCOUNT', payload: { id } })
  expect([settle('onhold'), settle('finished')]).toEqual([1, 0])
})

it('keeps accounts that nobody owns, and their names, on this machine', () => {
  const store = createTestStore()
  const madeUp = { ...makeTestAccount('0x2'), id: id.replace('js', MADE_UP_TYPE) }
  store.dispatch({ type: 'REPLACE_ACCOUNTS', payload: [makeTestAccount('0x1'), madeUp] })
  store.dispatch(setAccountName(madeUp.id, 'Made up'))
  const { accounts, accountNames } = selectLocalState(store.getState())
  expect(Object.keys(accounts.edits)).toEqual([id])
  expect(accountNames).toEqual({})

  settleAfterStart(store)
  expect(writeAccounts(store)).toContainEqual({ account: madeUp, name: 'Made up' })
})
