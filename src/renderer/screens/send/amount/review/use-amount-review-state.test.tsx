// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react'
import { type ReactNode, Suspense } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, beforeAll, expect, it } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { receiveRates } from '#core/countervalues/countervalues.ts'
import { countervaluePairId } from '#core/countervalues/rates.ts'
import type { Currency } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import { setEnv } from '#core/env/env.ts'
import { NotEnoughGas } from '#core/errors/coin-errors.ts'
import { createMockBridge } from '#core/mock-bridge/family-mock-bridge.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { useAmountReviewState } from './use-amount-review-state.ts'

supplyFakeHost({ isCurrencyTradeable: () => true })
setEnv('MOCK', 'seed')
registerCoinModules([
  {
    family: 'evm',
    currencyIds: ['ethereum'],
    loadMockBridge: async () => createMockBridge({ family: 'evm', fee: 1 }),
  } as Partial<CoinModuleDescriptor> as CoinModuleDescriptor,
])
const ether = (amount: number) => new BigNumber(amount).shiftedBy(18)
const balance = ether(0.1)
const account = makeTestAccount('0x1', { balance, spendableBalance: balance })
beforeAll(async () => void (await getAccountBridge(account)))
afterEach(cleanup)

type Case = {
  amount?: number
  fee?: number
  errors?: Record<string, Error>
  useAllAmount?: boolean
  chosenBalance?: BigNumber
}

async function review({ amount = 0.05, fee = 0.005, errors = {}, ...options }: Case) {
  const { useAllAmount = false, chosenBalance } = options
  const store = createStore()
  const pair = countervaluePairId({
    from: account.currency,
    to: findFiatCurrency('USD') as Currency,
  })
  store.dispatch(receiveRates({ [pair]: { latest: { price: 3000, time: 0 } } }))
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>
      <I18nextProvider i18n={i18n}>
        <Suspense>{children}</Suspense>
      </I18nextProvider>
    </Provider>
  )
  const transaction = { family: 'evm', recipient: '0x2', amount: ether(amount), useAllAmount }
  const status = {
    errors,
    warnings: {},
    amount: ether(amount),
    estimatedFees: ether(fee),
    totalSpent: ether(amount + fee),
  }
  const transactionActions = { updateTransaction: () => {} }
  const draft = { account, transaction, status, transactionActions, bridgePending: false }
  const { result } = await act(async () =>
    renderHook(() => useAmountReviewState({ ...draft, chosenBalance }), { wrapper }),
  )
  return result.current
}

it.each([
  ['an ordinary fee', 0.09, 0.005, 'Get ETH'],
  ['a fee above the balance', 0.05, 0.9, 'Review'],
  ['an amount above the balance', 0.3, 0.9, 'Get ETH'],
])('what to do about %s', async (_case, amount, fee, expected) => {
  const errors = { amount: new NotEnoughGas() }
  expect((await review({ amount, fee, errors })).reviewLabel).toBe(expected)
})

it.each([
  ['gasLimit', 'NotEnoughGas', false, 'Get ETH'],
  ['amount', 'CardanoNotEnoughFunds', false, 'Get ETH'],
  ['amount', 'DustLimit', false, 'Review'],
  ['amount', 'DustLimit', true, 'Get ETH'],
])('what to do about the %s error %s, with everything: %s', async (field, name, ...rest) => {
  const [useAllAmount, expected] = rest
  const errors = { [field]: Object.assign(new Error(), { name }) }
  expect((await review({ errors, useAllAmount })).reviewLabel).toBe(expected)
})

it('offers shares of the balance that pays, and not of all that the account has', async () => {
  const { maxAvailable } = await review({ fee: 0.01, chosenBalance: ether(0.02) })
  expect(maxAvailable).toEqual(ether(0.01))
})
