import { useState } from 'react'
import { Provider } from 'react-redux'
import { bitcoinFamily } from '#coins/bitcoin/family.ts'
import {
  type BitcoinTransaction,
  type BitcoinTransactionStatus,
  createTransaction,
  type FeeSpeed,
} from '#coins/bitcoin/transaction.ts'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { receiveRates } from '#core/countervalues/countervalues.ts'
import { countervaluePairId } from '#core/countervalues/rates.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { FiatCurrency } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import { setEnv } from '#core/env/env.ts'
import { AmountRequired, NotEnoughBalance } from '#core/errors/coin-errors.ts'
import { createMockBridge } from '#core/mock-bridge/family-mock-bridge.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Dialog, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { FeeOutOfOrdinary } from '#renderer/screens/flow-frame/fees/find-fee-problem.ts'
import { accountsLoaded } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { BalanceTypeScreen } from '../coin-control/balance-type/balance-type-screen.tsx'
import { CoinControlContainer } from '../coin-control/coins/coin-control-container.tsx'
import { SendFlowDialogBody } from '../flow/dialog/send-flow-dialog-body.tsx'
import type { ReachableStep, SendFlowInitParams } from '../flow/flow-types.ts'
import { SendFlowRoot } from '../flow/root/send-flow-root.tsx'
import { SendFlowSessionProvider } from '../flow/session/flow-session-provider.tsx'
import { SponsoredFeeProvider } from '../sponsored/sponsored-fee-provider.tsx'
import { CustomFeesStep } from './custom-fees/custom-fees-step.tsx'
import { FeeAssetSelect } from './custom-fees/fee-asset-select.tsx'
import { FeeLine } from './fees/fee-line.tsx'
import { AmountStep } from './step/amount-step.tsx'

// Bitcoin without its network: each coin that is spent takes 100 bytes.

const rates: Record<FeeSpeed, number> = { fast: 20, medium: 12, slow: 4 }
const items = Object.entries(rates).map(([speed, rate], index) => ({
  key: String(index),
  speed: speed as FeeSpeed,
  feePerByte: new BigNumber(rate),
}))
const networkInfo = {
  family: 'bitcoin' as const,
  feeItems: { items, defaultFeePerByte: new BigNumber(12) },
  relayFeePerByte: new BigNumber(1),
}
const utxos = [40_000_000, 1_500_000, 12_000_000].map((value, outputIndex) => ({
  hash: 'ab'.repeat(32),
  outputIndex,
  value: new BigNumber(value),
  rbf: false,
  address: `bc1q${outputIndex}3mqr92zvq2s782aqkyx785u23723w02qfrgs`,
  isChange: false,
  blockHeight: outputIndex === 1 ? undefined : 90,
}))

const { currencyBridge, accountBridge } = createMockBridge({ family: 'bitcoin', fee: 0 })

async function getTransactionStatus(
  _: unknown,
  { amount: wanted, useAllAmount, utxoStrategy, feePerByte }: BitcoinTransaction,
): Promise<BitcoinTransactionStatus> {
  const excluded = utxoStrategy.excludeUTXOs.map(({ outputIndex }) => outputIndex)
  const picked: typeof utxos = []
  const sum = () => picked.reduce((sum, { value }) => sum.plus(value), new BigNumber(0))
  const fee = () => new BigNumber(feePerByte ?? 0).times(picked.length * 100)
  for (const utxo of utxos.filter(({ outputIndex }) => !excluded.includes(outputIndex)))
    if (useAllAmount || sum().lt(wanted.plus(fee()))) picked.push(utxo)
  const amount = useAllAmount ? sum().minus(fee()) : wanted
  const change = sum().minus(amount).minus(fee())
  const error = amount.isZero()
    ? new AmountRequired()
    : change.lt(0)
      ? new NotEnoughBalance()
      : undefined
  return {
    errors: error ? { amount: error } : {},
    warnings: {},
    amount,
    estimatedFees: error ? new BigNumber(0) : fee(),
    totalSpent: amount.plus(fee()),
    txInputs: error
      ? []
      : picked.map(utxo => ({ previousTxHash: utxo.hash, previousOutputIndex: utxo.outputIndex })),
    txOutputs: error ? [] : [{ ...utxos[0], value: change, isChange: true } as (typeof utxos)[0]],
  }
}

setEnv('MOCK', 'gallery')
registerCoinModules([
  {
    ...bitcoinFamily,
    loadMockBridge: async () => ({
      currencyBridge,
      accountBridge: {
        ...accountBridge,
        createTransaction,
        getTransactionStatus,
        async prepareTransaction(_: unknown, transaction: BitcoinTransaction) {
          const speed = transaction.feesStrategy
          const feePerByte =
            items.find(item => item.speed === speed)?.feePerByte ?? transaction.feePerByte
          return accountBridge.updateTransaction(transaction, { networkInfo, feePerByte })
        },
      },
    }),
  },
])

const dollar = findFiatCurrency('USD') as FiatCurrency
const currency = getCryptoCurrencyById('bitcoin')
const balance = new BigNumber(53_500_000)
const account = {
  ...makeTestAccount('xpub', { currency, balance, spendableBalance: balance }),
  bitcoinResources: { utxos },
}

function createStoreWithRates() {
  const store = createStore()
  const latest = { price: 64_321.5, time: 0 }
  store.dispatch(receiveRates({ [countervaluePairId({ from: currency, to: dollar })]: { latest } }))
  store.dispatch(accountsLoaded({ accounts: [account], accountsUserData: [] }))
  return store
}

const stepRegistry = {
  AMOUNT: AmountStep,
  CUSTOM_FEES: CustomFeesStep,
  COIN_CONTROL: CoinControlContainer,
} satisfies Partial<Record<ReachableStep, unknown>>

function Flow(params: SendFlowInitParams) {
  const [store] = useState(createStoreWithRates)
  const [isOpen, setOpen] = useState(true)
  return (
    <Provider store={store}>
      <ActionButton onClick={() => setOpen(true)}>Send</ActionButton>
      {isOpen && (
        <SendFlowRoot
          initParams={{
            account,
            recipient: 'bc1qw508d6qejxtdg4y5r3zarvary0c5xw7kv8f3t4',
            skipRecipientStep: true,
            ...params,
          }}
          onClose={() => setOpen(false)}
          stepRegistry={stepRegistry}
        >
          <SendFlowSessionProvider>
            <SponsoredFeeProvider>
              <SendFlowDialogBody isOpen />
            </SponsoredFeeProvider>
          </SendFlowSessionProvider>
        </SendFlowRoot>
      )}
    </Provider>
  )
}

export const Empty = () => <Flow />
export const Typed = () => <Flow amount="1250000" />
export const TooMuch = () => <Flow amount="99000000" />

const token = { id: 'tron/trc20/test', ticker: 'USDT' }
const standard = { feesRowLabel: 'Network fee', feesRowValue: '$3.87', feeSelector: undefined }
const nudge = { available: true, onOpen() {}, badge: 'Save $1.20' }

/** A fee that someone else can pay, and one that someone else does pay. */
export const SponsoredFees = () => (
  <div className="flex w-400 flex-col gap-24">
    {[undefined, { feeAsset: token, originalValue: '13.8 TRX', value: '2.67 USDT' }].map(fee => (
      <FeeLine
        key={fee?.value ?? ''}
        {...standard}
        feesRowSecondaryValue="13.8 TRX"
        feesRowStrategyLabel=""
        sponsoredNudge={{ ...nudge, badge: fee ? undefined : nudge.badge }}
        sponsoredFee={fee}
      />
    ))}
  </div>
)

/** It stands at the fee, and waits for no other warning. */
export const HighFee = () => (
  <div className="w-400">
    <FeeLine
      {...standard}
      feesRowValue="$3,700.12"
      feesRowSecondaryValue="1.15 ETH"
      feesRowStrategyLabel=""
      feeProblem={new FeeOutOfOrdinary()}
    />
  </div>
)

export function FeeAssets() {
  const [selectedId, select] = useState('bitcoin')
  return (
    <div className="w-400">
      <FeeAssetSelect
        options={['bitcoin', 'ethereum'].map(id => {
          const currency = getCryptoCurrencyById(id)
          return { id, currency, ticker: currency.ticker, formattedBalance: '1.25' }
        })}
        selectedId={selectedId}
        onChange={select}
        payFeesInLabel="Pay the fee in"
      />
    </div>
  )
}

export const Balances = () => (
  <Dialog open>
    <DialogContent aria-describedby={undefined}>
      <DialogHeader title="Which balance do you want to send from?" />
      <BalanceTypeScreen
        selectedId="public"
        onSelect={() => {}}
        options={[
          { ...balanceOption, id: 'public', formattedCounterValue: '$12.00' },
          { ...balanceOption, id: 'private', icon: 'lock', requiresSync: true },
        ]}
      />
    </DialogContent>
  </Dialog>
)
const balanceOption = {
  translationKey: 'balance',
  formattedBalance: '-',
  formattedCounterValue: '',
  isZero: false,
  requiresSync: false,
  hasPendingBalance: false,
  hideSubtitle: false,
  icon: undefined,
}
