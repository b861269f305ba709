// @vitest-environment jsdom
import { act, render, waitFor } from '@testing-library/react'
import { type ReactNode, StrictMode, useState } from 'react'
import { Subject } from 'rxjs'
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

/** By address: what the chain sends to the latest sync of the account. */
let chains: Record<string, Subject<AccountUpdater>>
let calls: string[]

const accountBridge = {
  sync({ freshAddress }: Account) {
    calls.push(`sync ${freshAddress}`)
    const chain = new Subject<AccountUpdater>()
    chains[freshAddress] = chain
    return chain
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

beforeEach(() => {
  chains = {}
  calls = []
})

const one = makeTestAccount('0x1')
const two = makeTestAccount('0x2')
const upToDate = makeTestAccount('0x3', { lastSyncDate: new Date() })

/** The provider over a list of accounts that the test can change as the app's store does. */
function renderWallet(
  start: Account[],
  props: Partial<BridgeSyncProps> = {},
  children?: ReactNode,
) {
  let accounts = start
  let change: (update: (accounts: Account[]) => Account[]) => void = () => {}
  const states: Record<string, string> = {}

  function State({ id, address }: { id: string; address: string }) {
    const { pending, error } = useAccountSyncState({ accountId: id })
    states[address] = pending ? 'pending' : (error?.message ?? 'idle')
    return null
  }
  function Wallet() {
    const [current, setCurrent] = useState(start)
    accounts = current
    change = setCurrent
    return (
      <BridgeSync
        accounts={current}
        updateAccountWithUpdater={(id, updater) =>
          setCurrent(latest =>
            latest.map(account => (account.id === id ? updater(account) : account)),
          )
        }
        prepareCurrency={async ({ id }) => void calls.push(`prepare ${id}`)}
        hydrateCurrency={async ({ id }) => void calls.push(`hydrate ${id}`)}
        {...props}
      >
        {current.map(({ id, freshAddress }) => (
          <State key={id} id={id} address={freshAddress} />
        ))}
        {children}
      </BridgeSync>
    )
  }
  render(<Wallet />, { wrapper: StrictMode })
  return {
    find: (address: string) => accounts.find(account => account.freshAddress === address),
    change: (update: (accounts: Account[]) => Account[]) => act(async () => change(update)),
    states,
  }
}

const chainOf = (address: string) =>
  waitFor(() => {
    const chain = chains[address]
    if (!chain?.observed) throw new Error(`${address} does not sync`)
    return chain
  })

it('syncs what is outdated, and updates each account as it is by then', async () => {
  const wallet = renderWallet([one, upToDate])
  const chain = await chainOf('0x1')
  expect(wallet.states).toEqual({ '0x1': 'pending', '0x3': 'idle' })
  expect(calls.slice(-2)).toEqual(['prepare ethereum', 'sync 0x1'])
  expect(calls.filter(call => call === 'hydrate ethereum')).toHaveLength(1)

  const pending = makeTestOperation(one.id)
  await wallet.change(([first, ...rest]) => [
    addPendingOperation(first as Account, pending),
    ...rest,
  ])
  await act(async () => {
    chain.next(account => ({ ...account, balance: new BigNumber(7) }))
    chain.complete()
  })
  expect(wallet.find('0x1')?.balance.toNumber()).toBe(7)
  expect(wallet.find('0x1')?.pendingOperations).toEqual([pending])
  expect(wallet.states['0x1']).toBe('idle')
})

it('stops the sync of an account that is removed', async () => {
  const wallet = renderWallet([one, two])
  const [removed, kept] = await Promise.all([chainOf('0x1'), chainOf('0x2')])
  await wallet.change(accounts => accounts.slice(1))
  expect([removed.observed, kept.observed]).toEqual([false, true])
})

it('keeps the errors that the app lets through', async () => {
  const trackAnalytics = vi.fn()
  const onSyncError = (error: Error) => (error.message === 'passing' ? undefined : error)
  const wallet = renderWallet([one, two], { trackAnalytics, onSyncError })
  const [first, second] = await Promise.all([chainOf('0x1'), chainOf('0x2')])
  await act(async () => {
    first.error(new Error('broken'))
    second.error(new Error('passing'))
  })
  expect(wallet.states).toEqual({ '0x1': 'broken', '0x2': 'idle' })
  expect(trackAnalytics).toHaveBeenCalledOnce()
})

it('syncs an account for a screen that comes together with it', async () => {
  const Screens = () => <SyncOneAccountOnMount accountId={upToDate.id} priority={10} />
  renderWallet([upToDate], {}, <Screens />)
  await chainOf('0x3')
})
