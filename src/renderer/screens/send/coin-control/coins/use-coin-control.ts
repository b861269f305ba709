import { useState } from 'react'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { shortAddress } from '#core/display/truncate-middle.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { Coin } from '#core/model/send-features.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { useNetworkFees } from '../../amount/fees/use-network-fees.ts'
import { useAmountEntry } from '../../amount/input/use-amount-entry.ts'
import { findProblem } from '../../amount/message/amount-message.ts'
import { useAmountReviewState } from '../../amount/review/use-amount-review-state.ts'
import type { CoinControlStepProps } from './coin-control-step.tsx'
import type { UtxoRowView } from './utxo-list.tsx'

/** What the user sees of the coins, and what they can change. */
export function useCoinControl(o: CoinControlStepProps) {
  const { account, parentAccount, transaction, status, bridgePending, coinControl } = o
  const { uiConfig, transactionActions } = o
  const { t } = useTranslation()
  const [isInfoShown, setInfoShown] = useState(false)
  const review = useAmountReviewState({
    account,
    parentAccount,
    transaction,
    status,
    bridgePending,
    transactionActions,
  })
  const { mainAccount, updateTransactionWithPatch } = review
  const writeCoins = useCoinTexts(account)

  const coins = coinControl.listCoins({ account: mainAccount, transaction, status })
  const strategyValue = coinControl.getStrategy(transaction)
  const { isCustom = false } =
    coinControl.strategies.find(({ value }) => value === strategyValue) ?? {}

  const entry = useAmountEntry({
    account,
    amount: transaction.useAllAmount ? status.amount : transaction.amount,
    onChange: amount => updateTransactionWithPatch({ amount, useAllAmount: false }),
    isInCrypto: true,
  })
  const networkFees = useNetworkFees({
    account,
    parentAccount,
    transaction,
    status,
    bridgePending,
    uiConfig,
    updateTransaction: transactionActions.updateTransaction,
    onCustomFees: o.onSelectCustomFees,
  })
  const problem = findProblem(status)
  const amountError =
    review.choiceProblem ?? (problem && { ...problem, text: t('errors.generic.title') })

  return {
    utxoDisplayData: { utxoRows: coins.map(writeCoins.row), pickingStrategyValue: strategyValue },
    strategyOptionsWithLabels: coinControl.strategies.map(({ value, key }) => ({
      value,
      label: t(`newSendFlow.coinControl.strategies.${key}`),
    })),
    strategyLabel: t('newSendFlow.coinControl.strategy'),
    amountInput: {
      amountInputLabel: t('newSendFlow.amount.label'),
      amountValue: entry.amountValue,
      amountError,
      currencyText: entry.currencyText,
      maxDecimalLength: entry.amountInputMaxDecimalLength,
      onAmountChange: entry.onAmountChange,
    },
    coinToSendLabel: t(`newSendFlow.coinControl.${isCustom ? 'coinsToChoose' : 'coins'}`),
    info: isInfoShown ? t('newSendFlow.coinControl.info') : undefined,
    isCustomPickingStrategy: isCustom,
    hasAmount: review.hasAmount,
    footer: {
      networkFees,
      changeToReturn: writeCoins.amount(coinControl.getChange(status)),
      reviewLabel: review.reviewLabel,
      reviewShowIcon: review.reviewShowIcon,
      reviewDisabled: review.reviewDisabled,
      reviewLoading: review.amountComputationPending,
    },
    onInfoPress: () => setInfoShown(!isInfoShown),
    onSelectStrategy: (value: string) =>
      updateTransactionWithPatch(coinControl.buildStrategyPatch(transaction, Number(value))),
    onToggleUtxoExclusion: (rowKey: string) =>
      updateTransactionWithPatch(coinControl.buildTogglePatch(transaction, rowKey)),
  }
}

function useCoinTexts(account: AccountLike) {
  const { t } = useTranslation()
  const unit = useAccountUnit(account)
  const writeAmount = useAmountWriter({ disableRounding: true })
  const write = (amount: BigNumber) => writeAmount(unit, amount)
  return {
    amount: write,
    row({ id, address, value, state, isExcluded, isUsed }: Coin): UtxoRowView {
      const short = shortAddress(address)
      const isLocked = state === 'spent' || state === 'immature'
      return {
        rowKey: id,
        titleLabel: state ? t(`newSendFlow.coinControl.${state}`, { address: short }) : short,
        formattedValue: write(value),
        disabled: isLocked,
        excluded: isExcluded || isLocked,
        isUsedInTx: isUsed,
      }
    },
  }
}
