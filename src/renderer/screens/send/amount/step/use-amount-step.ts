import { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { useLongWait } from '#renderer/shell/loading/long-wait.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import {
  useSendFlowActions,
  useSendFlowNavigation,
  useSendFlowState,
} from '../../flow/flow-context.tsx'
import { findChosenBalance } from '../../flow/session/chosen-balance.ts'
import { useReportMessage } from '../../flow/session/use-report-message.ts'
import { buildStatusMessage } from '../../recipient/messages/status-message.ts'
import { useSponsoredFee } from '../../sponsored/sponsored-fee.ts'
import { useAmountEffects } from '../effects/use-amount-effects.ts'
import { useNetworkFees } from '../fees/use-network-fees.ts'
import { useAmountEntry } from '../input/use-amount-entry.ts'
import { type AmountMessage, findProblem } from '../message/amount-message.ts'
import { useQuickActions } from '../quick-actions/use-quick-actions.ts'
import { useAmountReviewState } from '../review/use-amount-review-state.ts'
import { useGetFunds } from '../review/use-get-funds.ts'
import type { AmountStepViewProps } from './amount-step-view.tsx'
import { useSponsoredFeeLine } from './use-sponsored-fee-line.ts'

export type Sending = {
  account: AccountLike
  parentAccount: Account | null | undefined
  transaction: TransactionCommon
}

export function useAmountStep(sending: Sending): AmountStepViewProps {
  const { account, transaction } = sending
  const { t } = useTranslation()
  const { state, uiConfig } = useSendFlowState()
  const { transaction: transactionActions } = useSendFlowActions()
  const { navigation } = useSendFlowNavigation()
  const sponsoredFee = useSponsoredFee()

  const { bridgePending } = state.transaction
  const status = sponsoredFee.withoutWaivedProblems(state.transaction.status)
  const { updateTransaction } = transactionActions
  const review = useAmountReviewState({
    ...sending,
    status,
    bridgePending,
    transactionActions,
    chosenBalance: findChosenBalance(state),
  })
  const { mainAccount, updateTransactionWithPatch, amountComputationPending } = review
  const effects = useAmountEffects({
    ...sending,
    updateTransaction,
    currency: mainAccount.currency,
  })

  const send = (amount: BigNumber) => updateTransactionWithPatch({ amount, useAllAmount: false })
  const entry = useAmountEntry({
    account,
    // The bridge works out what everything comes to.
    amount: transaction.useAllAmount ? status.amount : transaction.amount,
    onChange: send,
  })
  const quickActions = useQuickActions({
    ...sending,
    availableBalance: review.maxAvailable,
    onSetAmountFromRatio: send,
    onSelectMax: () => updateTransactionWithPatch({ useAllAmount: true, amount: new BigNumber(0) }),
  })
  const fees = useNetworkFees({
    ...sending,
    status,
    bridgePending,
    uiConfig,
    updateTransaction,
    onCustomFees: () => navigation.goToStep('CUSTOM_FEES'),
    onCoinControl: () => navigation.goToStep('COIN_CONTROL'),
  })
  const { isBlocked, isLoading, ...sponsoredLine } = useSponsoredFeeLine(mainAccount)

  const problem = effects.error
    ? { type: 'error' as const, error: effects.error }
    : // What is wrong then stands at the fee.
      !review.isFeeToBlame && findProblem(status)
  useReportMessage({
    step: 'AMOUNT',
    request: problem
      ? {
          account,
          parentAccount: sending.parentAccount,
          step: 'AMOUNT',
          message: buildStatusMessage(problem.error, problem.type, status),
        }
      : undefined,
    isTransient: bridgePending || effects.loading,
  })
  const wait = useLongWait(amountComputationPending)
  const amountMessage: AmountMessage | undefined =
    review.choiceProblem ??
    (problem ? { ...problem, text: t('errors.generic.title') } : undefined) ??
    (wait ? { type: 'info', text: wait } : undefined)
  return {
    ...entry,
    ...fees,
    ...sponsoredLine,
    quickActions,
    amountMessage,
    reviewLabel: review.reviewLabel,
    reviewShowIcon: review.reviewShowIcon,
    reviewDisabled: review.reviewDisabled || effects.loading || !!effects.error || isBlocked,
    reviewLoading: amountComputationPending || (review.hasAmount && effects.loading) || isLoading,
    onReview() {
      if (sponsoredFee.isSelected) sponsoredFee.startRent()
      else navigation.goToNextStep()
    },
    onGetFunds: useGetFunds(mainAccount),
    onMessageLinkPress: openURL,
  }
}
