// @vitest-environment jsdom
import { act, render } from '@testing-library/react'
import { HttpResponse, http } from 'msw'
import { setupServer } from 'msw/node'
import { Component, type ReactNode, Suspense, useEffect, useState } from 'react'
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import {
  makeTestAccount,
  makeTestOperation,
  makeTestTokenAccount,
} from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { delay } from '#core/async/retry.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { setEnv } from '#core/env/env.ts'
import { NotEnoughBalance } from '#core/errors/coin-errors.ts'
import type { CurrencyBridge, FamilyBridge } from '#core/model/account-bridge.ts'
import type { CoinModuleDescriptor, CoinSetup } from '#core/model/coin-module-descriptor.ts'
import { decorateAccountBridge } from './bridge-decoration.ts'
import { getAccountBridge, getCurrencyBridge } from './bridge-lookup.ts'
import { useAccountBridge } from './use-account-bridge.ts'

const LIST = 'https://sanctions.test/list'
const server = setupServer(http.get(LIST, () => HttpResponse.json(['0xBAD', '0xOWN'])))
beforeAll(() => server.listen({ onUnhandledRequest: 'error' }))
afterAll(() => server.close())

function makeSetup(name: string): CoinSetup {
  const accountBridge: Partial<FamilyBridge> = {
    getTransactionStatus: async (_account, { amount }) => ({
      errors: { amount: new Error(name) },
      warnings: {},
      estimatedFees: amount,
      amount,
      totalSpent: amount,
    }),
    getEstimationRecipient: () => name,
    getStakesCount: () => 1,
  }
  return {
    resolver: () => Promise.reject(new Error('not needed')),
    accountBridge: accountBridge as FamilyBridge,
    currencyBridge: { preload: async () => name } as Partial<CurrencyBridge> as CurrencyBridge,
  }
}

const makeModule = (fields: Partial<CoinModuleDescriptor>): CoinModuleDescriptor => ({
  family: '',
  currencyIds: [],
  loadTransaction: () => Promise.reject(new Error('not needed')),
  loadSetup: async () => makeSetup('real'),
  ...fields,
})

const ethereum = getCryptoCurrencyById('ethereum')
const account = makeTestAccount('0xown')
const transaction = { family: 'evm', amount: new BigNumber(1), recipient: '0xbad' }

it('joins the defaults, the bridge of the family and its extensions', async () => {
  const loadSetup = vi.fn(async () => makeSetup('real'))
  const mock = makeSetup('mock') as Required<CoinSetup>
  registerCoinModules([
    makeModule({
      family: 'evm',
      currencyIds: ['ethereum'],
      loadSetup,
      loadBridgeExtensions: async () => ({ getStakesCount: () => 2 }),
      loadMockBridge: async () => mock,
    }),
  ])
  const bridge = await getAccountBridge(makeTestTokenAccount(account), account)
  expect(bridge).toBe(await getAccountBridge(account))
  expect(loadSetup).toHaveBeenCalledOnce()
  expect(bridge.getEstimationRecipient(account)).toBe('real')
  expect(bridge.getStakesCount(account)).toBe(2)
  expect(bridge.isAccountEmpty(account)).toBe(true)
  expect(bridge.updateTransaction(transaction, { recipient: '0xbad' })).toBe(transaction)
  expect(await (await getCurrencyBridge(ethereum)).preload?.(ethereum)).toBe('real')

  setEnv('MOCK', 'seed')
  expect((await getAccountBridge(account)).getEstimationRecipient(account)).toBe('mock')
  setEnv('MOCK', '')
})

it('adds sanctioned addresses to the errors where the currency asks for it', async () => {
  const bridge = await getAccountBridge(account)
  const readErrors = async () => (await bridge.getTransactionStatus(account, transaction)).errors
  expect(Object.keys(await readErrors())).toEqual(['amount'])

  setEnv('CONFIG_OVERRIDES', { config_currency_ethereum: { checkSanctionedAddress: true } })
  await expect(readErrors()).rejects.toThrow('no list of sanctioned addresses is configured')
  setEnv('SANCTIONED_ADDRESSES_URL', LIST)
  expect(await readErrors()).toMatchObject({
    amount: { message: 'real' },
    recipient: { name: 'AddressesSanctionedError', addresses: ['0xbad'] },
    sender: { name: 'AddressesSanctionedError', addresses: ['0xown'] },
  })
})

it.each([
  ['what comes back of the last one', 8, 'PreviousTransactionPending'],
  ['coins for the fee', 9, 'NotEnoughBalance'],
])('says that a payment lacks %s', async (_what, amount, expected) => {
  const payer = makeTestAccount('0xpayer', {
    spendableBalance: new BigNumber(20),
    pendingOperations: [makeTestOperation('0xpayer', { type: 'OUT', value: new BigNumber(10) })],
  })
  const status = { errors: { amount: new NotEnoughBalance() }, estimatedFees: new BigNumber(2) }
  const bridge = decorateAccountBridge({
    getTransactionStatus: async () => status,
  } as unknown as FamilyBridge)
  const payment = { ...transaction, amount: new BigNumber(amount) }
  const { errors } = await bridge.getTransactionStatus(payer, payment)
  expect(errors.amount?.name).toBe(expected)
})

it('who sends everything is not told to enter a smaller amount', async () => {
  const status = { errors: { amount: new NotEnoughBalance() }, estimatedFees: new BigNumber(2) }
  const bridge = decorateAccountBridge({
    getTransactionStatus: async () => status,
  } as unknown as FamilyBridge)
  const all = { ...transaction, useAllAmount: true }
  const { errors } = await bridge.getTransactionStatus(makeTestAccount('0xpayer'), all)
  expect(errors.amount).toMatchObject({ name: 'NotEnoughBalance', textContext: 'all' })
})

class Boundary extends Component<{ children: ReactNode }> {
  override state = { message: '' }
  static getDerivedStateFromError({ message }: Error) {
    return { message }
  }
  override render() {
    return this.state.message || this.props.children
  }
}

function Recipient() {
  const ripple = makeTestAccount('r1', { currency: getCryptoCurrencyById('ripple') })
  return useAccountBridge(ripple).getEstimationRecipient(ripple)
}

/** React compares every second drawing with the one that waited. */
function Neighbour() {
  const [count, setCount] = useState(0)
  useEffect(() => {
    setTimeout(() => setCount(1), 5)
  }, [])
  return <i>{count}</i>
}

const renderScreen = () =>
  act(async () =>
    render(
      <Boundary>
        <Neighbour />
        <Suspense fallback="loading">
          <Recipient />
        </Suspense>
      </Boundary>,
    ),
  )

it('reports a family that does not load, and loads it for the next screen', async () => {
  const warn = vi.spyOn(console, 'error').mockImplementation(() => {})
  const loadSetup = vi.fn().mockRejectedValueOnce(new Error('offline'))
  loadSetup.mockImplementation(() => delay(20).then(() => makeSetup('real')))
  registerCoinModules([makeModule({ family: 'xrp', currencyIds: ['ripple'], loadSetup })])

  vi.useFakeTimers()
  const failed = await renderScreen()
  expect(failed.container.textContent).toBe('offline')
  expect(loadSetup).toHaveBeenCalledOnce()

  vi.advanceTimersByTime(1000)
  vi.useRealTimers()
  warn.mockClear()
  await (await renderScreen()).findByText('real')
  expect(warn).not.toHaveBeenCalled()
})
