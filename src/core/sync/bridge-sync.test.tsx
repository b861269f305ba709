// @vitest-environment jsdom
import { act, cleanup, render, waitFor } from '@testing-library/react'
import { type ReactNode, StrictMode, useCallback, useEffect, useSyncExternalStore } from 'react'
import { BehaviorSubject, defer, Subject } from 'rxjs'
import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { addPendingOperation } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { dropSettledOperations } from '#core/bridge-builders/settled-operations.ts'
import { setPaymentBook } from '#core/bridges/sending.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import type { Account } from '#core/model/account.ts'
import type { BroadcastRequest, FamilyBridge } from '#core/model/account-bridge.ts'
import type { Operation } from '#core/model/operation.ts'
import { BridgeSync, type BridgeSyncProps } from './bridge-sync.tsx'
import type { AccountUpdater } from './sync-account.ts'
import {
  SyncOneAccountOnMount,
  SyncShownAccount,
  SyncSkipUnderPriority,
} from './sync-components.tsx'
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
  findSent: async () => undefined,
  async broadcast({ signedOperation: { operation } }: BroadcastRequest) {
    calls.push('send')
    return operation
  },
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

afterEach(cleanup)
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
  onScreen?: ReactNode
}

function Wallet({ store, states, syncsNewAccounts, onScreen, ...props }: WalletProps) {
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
      {onScreen}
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

it('syncs what may still have to be sent, whatever screen is open', async () => {
  const sending = { since: Date.now(), signature: '0x' }
  const paying = addPendingOperation(one, makeTestOperation(one.id, { sending }))
  const onScreen = <SyncSkipUnderPriority priority={999} />
  renderWallet([paying, two], { onScreen })
  await chainOf('0x1')
  expect(chains['0x2']).toBeUndefined()
})

const complete = (chain: Subject<AccountUpdater>, ...operations: Operation[]) => {
  chain.next(account => {
    const pendingOperations = dropSettledOperations(account.pendingOperations, {
      ...account,
      operations,
    })
    return { ...account, operations, pendingOperations }
  })
  chain.complete()
}

it.each<[string, (chain: Subject<AccountUpdater>, payment: Operation) => void, string[]]>([
  ['is still missing after a sync', chain => complete(chain), ['send', 'tell of it']],
  [
    'was paid from elsewhere meanwhile',
    (chain, payment) => complete(chain, { ...payment, hash: 'made', date: new Date(2e12) }),
    [],
  ],
  ['is unknown, since the sync fails', chain => chain.error(new Error('broken')), []],
  ['is in the history', (chain, payment) => complete(chain, payment), ['tell of it']],
])('goes on with what was signed before the wallet ended: it %s', async (_what, end, expected) => {
  const sending = { since: Date.now(), signature: '0x' }
  const payment = makeTestOperation(one.id, { hash: 'signed', sending })
  const onSendingSettled = ({ id }: Account, sent: Operation[]) =>
    void (id === one.id && sent[0]?.hash === 'signed' && calls.push('tell of it'))
  const { store, states } = renderWallet([addPendingOperation(one, payment)], { onSendingSettled })
  setPaymentBook({ findAccount: () => store.value[0], write: async () => undefined })
  onTestFinished(() =>
    setPaymentBook({ findAccount: () => undefined, write: async () => undefined }),
  )
  const chain = await chainOf('0x1')
  calls = []
  act(() => end(chain, payment))
  await waitFor(() => expect(states['0x1']).not.toBe('pending'))
  expect(calls).toEqual(expected)
})

it('tells no longer of a lost payment that turns up after all', async () => {
  const [unit] = one.currency.units
  const paymentNotices = ['made', 'failed', 'lost'].map(hash => ({ hash, value: '1', unit }))
  const { store } = renderWallet([{ ...one, paymentNotices }])
  const chain = await chainOf('0x1')
  const made = makeTestOperation(one.id, { hash: 'made' })
  const failed = makeTestOperation(one.id, { hash: 'failed', hasFailed: true })
  act(() => complete(chain, made, failed))
  expect(store.value[0]?.paymentNotices?.map(({ hash }) => hash)).toEqual(['failed', 'lost'])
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

it('syncs an account each minute while its page is open', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'], shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  renderWallet([upToDate], { onScreen: <SyncShownAccount accountId={upToDate.id} /> })
  const chain = await chainOf('0x3')
  act(() => chain.complete())
  act(() => void vi.advanceTimersByTime(60_000))
  expect(await chainOf('0x3')).not.toBe(chain)
})
