// @vitest-environment jsdom
import { act, render, waitFor } from '@testing-library/react'
import { StrictMode, useCallback, useEffect, useSyncExternalStore } from 'react'
import { BehaviorSubject, defer, Subject } from 'rxjs'
import { beforeEach, expect, it, vi } from 'vitest'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { addPendingOperation } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import type { Account } from '#core/model/account.ts'
import type { FamilyBridge } from '#core/model/account-bridge.ts'
import { BridgeSync, type BridgeSyncProps } from './bridge-sync.tsx'
import type { AccountUpdater } from './sync-account.ts'
import { SyncOneAccountOnMount } from './sync-components.tsx'
import { useAccountSyncState } from './use-bridge-sync.ts'

/** By address: what the chain sends to the sync of the account. */
let chains: Record<string, Subject<AccountUpdater>>
let calls: string[]

const accountBridge = {
  getLatestBlockTime: async () => Date.now(),
  sync: ({ freshAddress }: Account) =>
    defer(() => {
      calls.push(`sync ${freshAddress}`)
      chains[freshAddress] = new Subject()
      return chains[freshAddress]
    }),
}

registerCoinModules([
  {
    family: 'evm',
    currencyIds: ['ethereum'],
    loadTransaction: () => Promise.reject(new Error('not needed')),
    loadSetup: async () => ({
      resolver: () => Promise.reject(new Error('not needed')),
      accountBridge: accountBridge as unknown as FamilyBridge,
      currencyBridge: { scanAccounts: () => new Subject() },
    }),
  },
])

beforeEach(() => {
  chains = {}
  calls = []
})

const one = makeTestAccount('0x1')
const two = makeTestAccount('0x2')
const upToDate = makeTestAccount('0x3', { lastSyncDate: new Date() })

type WalletProps = Partial<BridgeSyncProps> & {
  /** In the place of the app's store. */
  store: BehaviorSubject<Account[]>
  states: Record<string, string>
  syncsNewAccounts?: boolean
}

function Wallet({ store, states, syncsNewAccounts, ...props }: WalletProps) {
  const subscribe = useCallback(
    (redraw: () => void) => {
      const subscription = store.subscribe(redraw)
      return () => subscription.unsubscribe()
    },
    [store],
  )
  const accounts = useSyncExternalStore(subscribe, () => store.value)
  return (
    <BridgeSync
      accounts={accounts}
      updateAccountWithUpdater={(id, updater) =>
        store.next(store.value.map(account => (account.id === id ? updater(account) : account)))
      }
      prepareCurrency={async ({ id }) => void calls.push(`prepare ${id}`)}
      hydrateCurrency={async ({ id }) => void calls.push(`hydrate ${id}`)}
      {...props}
    >
      {accounts.map(account => (
        <State key={account.id} account={account} states={states} />
      ))}
      {syncsNewAccounts &&
        accounts.map(({ id }) => <SyncOneAccountOnMount key={id} accountId={id} priority={10} />)}
    </BridgeSync>
  )
}

function State({ account, states }: Pick<WalletProps, 'states'> & { account: Account }) {
  const { pending, error } = useAccountSyncState({ accountId: account.id })
  useEffect(() => {
    states[account.freshAddress] = pending ? 'pending' : (error?.message ?? 'idle')
  })
  return null
}

function renderWallet(accounts: Account[], props: Partial<WalletProps> = {}) {
  const store = new BehaviorSubject(accounts)
  const states: Record<string, string> = {}
  render(<Wallet store={store} states={states} {...props} />, { wrapper: StrictMode })
  return { store, states }
}

const chainOf = (address: string) =>
  waitFor(() => {
    const chain = chains[address]
    if (!chain?.observed) throw new Error(`${address} does not sync`)
    return chain
  })

it('syncs what is outdated, and updates each account as it is by then', async () => {
  const { store, states } = renderWallet([one, upToDate])
  const chain = await chainOf('0x1')
  expect(states).toEqual({ '0x1': 'pending', '0x3': 'idle' })
  expect(calls.slice(-2)).toEqual(['prepare ethereum', 'sync 0x1'])
  expect(calls.filter(call => call === 'hydrate ethereum')).toHaveLength(1)

  const pending = makeTestOperation(one.id)
  await act(async () => {
    store.next([addPendingOperation(one, pending), upToDate])
    chain.next(account => ({ ...account, balance: new BigNumber(7) }))
    chain.complete()
  })
  expect(store.value[0]).toMatchObject({
    balance: new BigNumber(7),
    pendingOperations: [pending],
  })
  expect(states['0x1']).toBe('idle')
})

it('syncs what a wrong clock has synchronised tomorrow', async () => {
  renderWallet([{ ...upToDate, lastSyncDate: new Date(Date.now() + 24 * 3_600_000) }])
  await chainOf('0x3')
})

it('syncs what waits for its confirmation, however fresh it is', async () => {
  renderWallet([addPendingOperation(upToDate, makeTestOperation(upToDate.id))])
  await chainOf('0x3')
})

it('syncs accounts that a password has held back, as soon as they come', async () => {
  const { store, states } = renderWallet([])
  act(() => store.next([one, upToDate]))
  await chainOf('0x1')
  expect(states).toEqual({ '0x1': 'pending', '0x3': 'idle' })
})

it('stops the sync of an account that is removed', async () => {
  const { store } = renderWallet([one, two])
  const [removed, kept] = await Promise.all([chainOf('0x1'), chainOf('0x2')])
  act(() => store.next([two]))
  expect([removed.observed, kept.observed]).toEqual([false, true])
})

it('keeps the errors that the app lets through', async () => {
  const trackAnalytics = vi.fn()
  const onSyncError = (error: Error) => (error.message === 'passing' ? undefined : error)
  const { states } = renderWallet([one, two], { trackAnalytics, onSyncError })
  const [first, second] = await Promise.all([chainOf('0x1'), chainOf('0x2')])
  act(() => {
    first.error(new Error('broken'))
    second.error(new Error('passing'))
  })
  expect(states).toEqual({ '0x1': 'broken', '0x2': 'idle' })
  expect(trackAnalytics).toHaveBeenCalledOnce()
})

it('tries a failed account again once the computer is back online, however fresh it is', async () => {
  const { states } = renderWallet([upToDate], { syncsNewAccounts: true })
  const chain = await chainOf('0x3')
  act(() => chain.error(new Error('unreachable')))
  expect(states).toEqual({ '0x3': 'unreachable' })

  act(() => void dispatchEvent(new Event('online')))
  await chainOf('0x3')
  expect(states).toEqual({ '0x3': 'pending' })
})

it('syncs an account for a screen that comes together with it', async () => {
  const { store } = renderWallet([], { syncsNewAccounts: true })
  act(() => store.next([upToDate]))
  await chainOf('0x3')
})
