// @vitest-environment jsdom
import { act, cleanup, renderHook, waitFor } from '@testing-library/react'
import { type ReactNode, StrictMode, Suspense } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import type { BitcoinAccount } from '#coins/bitcoin/account.ts'
import { listUnspentOutputs } from '#coins/bitcoin/engine/wallet-transactions.ts'
import { syncXpub } from '#coins/bitcoin/engine/xpub-sync.ts'
import { bitcoinFamily } from '#coins/bitcoin/family.ts'
import { getExplorer } from '#coins/bitcoin/node/currency-explorer.ts'
import { makeTestEngine } from '#coins/bitcoin/testing/test-engine.ts'
import { serveTestExplorer } from '#coins/bitcoin/testing/test-explorer.ts'
import { addressAt } from '#coins/bitcoin/testing/test-wallet.ts'
import type { BitcoinTransactionStatus } from '#coins/bitcoin/transaction.ts'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { setAnalyticsClient, setAnalyticsEnabledGetter } from '#core/analytics/analytics-hub.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { sendFeatures } from '#core/coin-modules/send-features.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { CoinControl } from '#core/model/send-features.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { accountsLoaded } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { type Chain, createChain } from '#sandbox/families/bitcoin/chain/chain.ts'
import { getChainRules } from '#sandbox/families/bitcoin/chain/chain-rules.ts'
import { useCoinControl } from '../../coin-control/coins/use-coin-control.ts'
import { useSendFlowActions, useSendFlowState } from '../../flow/flow-context.tsx'
import { SendFlowRoot } from '../../flow/root/send-flow-root.tsx'
import { SendFlowSessionProvider } from '../../flow/session/flow-session-provider.tsx'
import { SponsoredFeeProvider } from '../../sponsored/sponsored-fee-provider.tsx'
import { useAmountStep } from './use-amount-step.ts'

// The chain's libraries take only bytes of Node's own kind, not those of jsdom.
vi.hoisted(() => {
  globalThis.Uint8Array = new TextEncoder().encode().constructor as Uint8ArrayConstructor
})

supplyFakeHost({ isCurrencyTradeable: () => true })
registerCoinModules([bitcoinFamily])

const currency = getCryptoCurrencyById('bitcoin')
let chain: Chain
serveTestExplorer(() => chain)
beforeAll(async () => void (await getAccountBridge(makeTestAccount('xpub', { currency }))))
beforeEach(() => {
  chain = createChain(getChainRules('bitcoin'))
  for (const amount of [20_000n, 30_000n, 50_000n])
    chain.pay([{ address: addressAt(0, 0), amount }])
  chain.mine()
})
afterEach(cleanup)

async function syncAccount(): Promise<BitcoinAccount> {
  const xpub = await syncXpub(makeTestEngine([]), getExplorer('bitcoin'))
  const { derivationMode } = xpub
  const params = { currency: 'bitcoin', path: "84'/0'", index: 0, derivationMode }
  const balance = new BigNumber(100_000)
  return {
    ...makeTestAccount('xpub', { currency, balance, spendableBalance: balance }),
    bitcoinResources: { utxos: listUnspentOutputs(xpub), walletAccount: { params, xpub } },
  }
}

/** Both steps at once, on the same transaction. */
function useSteps() {
  const { state, uiConfig } = useSendFlowState()
  const { transaction: transactionActions } = useSendFlowActions()
  const sending = {
    account: state.account.account as AccountLike,
    parentAccount: state.account.parentAccount,
    transaction: state.transaction.transaction as TransactionCommon,
  }
  const nothing = () => {}
  return {
    bridgePending: state.transaction.bridgePending,
    transaction: sending.transaction,
    status: state.transaction.status as BitcoinTransactionStatus,
    amount: useAmountStep(sending),
    coins: useCoinControl({
      ...state.transaction,
      ...sending,
      uiConfig,
      transactionActions,
      coinControl: sendFeatures.getCoinControl(currency) as CoinControl,
      onReview: nothing,
      onSelectCustomFees: nothing,
      onGetFunds: nothing,
    }),
  }
}

async function open(fields: Partial<BitcoinAccount> = {}) {
  const account = { ...(await syncAccount()), ...fields }
  const store = createStore()
  store.dispatch(accountsLoaded({ accounts: [account], accountsUserData: [] }))
  const recipient = 'bc1qw508d6qejxtdg4y5r3zarvary0c5xw7kv8f3t4'
  const wrapper = ({ children }: { children: ReactNode }) => (
    <StrictMode>
      <Provider store={store}>
        <I18nextProvider i18n={i18n}>
          <MemoryRouter>
            <Suspense>
              <SendFlowRoot
                initParams={{ account, recipient, skipRecipientStep: true }}
                onClose={() => {}}
                stepRegistry={{}}
              >
                <SendFlowSessionProvider>
                  <SponsoredFeeProvider>{children}</SponsoredFeeProvider>
                </SendFlowSessionProvider>
              </SendFlowRoot>
            </Suspense>
          </MemoryRouter>
        </I18nextProvider>
      </Provider>
    </StrictMode>
  )
  const { result } = await act(async () => renderHook(useSteps, { wrapper }))
  return {
    result,
    /** Until the bridge has answered. */
    async run(change: (steps: ReturnType<typeof useSteps>) => unknown) {
      await act(async () => void change(result.current))
      await waitFor(() => expect(result.current.bridgePending).toBe(false))
    },
  }
}

it('takes the chosen fee for whatever amount, and everything is all but that fee', async () => {
  const { result, run } = await open()
  await run(({ amount }) => amount.feeSelector?.onSelect('fast'))
  await run(({ amount }) => amount.onAmountChange('0.00015'))
  const rate = () => result.current.status.estimatedFees.div(141).toNumber()
  const fast = rate()
  expect(result.current.amount).toMatchObject({ amountValue: '0.00015', reviewDisabled: false })

  await run(({ amount }) => amount.feeSelector?.onOpenChange(true))
  const prices = () => result.current.amount.feeSelector?.presets.map(({ price }) => price)
  await waitFor(() => expect(prices()).not.toContain('…'))
  const [slow, , fastest] = prices() ?? []
  expect(fastest).toBe(result.current.amount.feesRowValue)
  await run(({ amount }) => amount.feeSelector?.onSelect('slow'))
  expect(result.current.amount.feesRowValue).toBe(slow)
  expect(rate()).toBeLessThan(fast)

  await run(({ amount }) => amount.quickActions.at(-1)?.onClick())
  const { status, amount } = result.current
  expect(status.amount.plus(status.estimatedFees).toNumber()).toBe(100_000)
  expect(amount.amountValue).toBe(status.amount.shiftedBy(-8).toFixed())
  expect(amount.quickActions.map(({ active }) => active)).toEqual([false, false, false, true])
  await run(({ amount }) => amount.feeSelector?.onSelect('fast'))
  expect(result.current.status.amount.lt(status.amount)).toBe(true)
  expect(result.current.status.totalSpent.toNumber()).toBe(100_000)
})

it('offers shares of what no earlier payment takes', async () => {
  const waiting = makeTestOperation('xpub', { value: new BigNumber(40_000) })
  const { result, run } = await open({ pendingOperations: [waiting] })
  await run(({ amount }) => amount.quickActions[1]?.onClick())
  expect(result.current.transaction.amount.toNumber()).toBeLessThanOrEqual(30_000)
})

it('tells analytics what is wrong with the amount', async () => {
  const events: object[] = []
  const track = (name: string, properties: object) => void events.push({ name, ...properties })
  setAnalyticsClient({ track, log() {} })
  setAnalyticsEnabledGetter(() => true)
  const { run } = await open()
  await run(({ amount }) => amount.onAmountChange('1'))
  const expected = { name: 'error_displayed', step: 'AMOUNT', message_id: 'error:amount' }
  await waitFor(() => expect(events).toContainEqual(expect.objectContaining(expected)))
})

it('leads to buying what is missing, unless the user keeps coins out', async () => {
  const { result, run } = await open()
  await run(({ amount }) => amount.onAmountChange('1'))
  expect(result.current.amount).toMatchObject({
    reviewLabel: 'Get BTC',
    reviewShowIcon: false,
    reviewDisabled: false,
    amountMessage: { type: 'error', error: { name: 'NotEnoughBalance' } },
  })

  await run(({ coins }) => coins.amountInput.onAmountChange('0.0006'))
  await run(({ coins }) => coins.onSelectStrategy('3'))
  const largest = result.current.coins.utxoDisplayData.utxoRows[0]
  expect(largest).toMatchObject({ formattedValue: '0.0005\u00a0BTC', excluded: false })
  await run(({ coins }) => coins.onToggleUtxoExclusion(largest?.rowKey ?? ''))
  expect(result.current.coins).toMatchObject({
    amountInput: { amountError: { text: expect.stringContaining('Choose more') } },
    footer: { reviewLabel: 'Review', reviewDisabled: true },
  })
  expect(result.current.amount).toMatchObject({
    amountMessage: { text: expect.stringContaining('Choose more') },
    reviewLabel: 'Review',
    reviewDisabled: true,
  })

  await run(({ coins }) => coins.amountInput.onAmountChange('0.0004'))
  expect(result.current.status.txInputs?.map(({ value }) => value?.toNumber()).sort()).toEqual([
    20_000, 30_000,
  ])
  await run(({ coins }) => coins.onSelectStrategy('1'))
  expect(result.current.coins.utxoDisplayData.utxoRows[0]).toMatchObject({
    excluded: false,
    isUsedInTx: true,
  })
})
