import { useEffect, useEffectEvent, useLayoutEffect } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { track } from '#core/analytics/track.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import type { EnergyRentSeam } from '#core/model/energy-rent.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'
import {
  counterValueCurrencySelector,
  localeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useMaybeAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import {
  useSendFlowActions,
  useSendFlowNavigation,
  useSendFlowState,
} from '../flow/flow-context.tsx'
import { useFlowSession } from '../flow/session/flow-session.ts'
import { buildSendAnalyticsProperties } from '../flow/session/send-analytics-properties.ts'
import { coversSponsoredFee } from './quote/fee-asset.ts'
import { getSponsoredFeeAmounts } from './quote/sponsored-fee-amounts.ts'
import { useSponsoredFeeQuote } from './quote/use-sponsored-fee-quote.ts'
import { useSponsoredFeeSelection } from './quote/use-sponsored-fee-selection.ts'
import { useTransactionIntent } from './quote/use-transaction-intent.ts'
import { useGasSponsorshipTracking } from './rent/use-gas-sponsorship-tracking.ts'
import { usePendingRentDelivery } from './rent/use-pending-rent-delivery.ts'
import { useSponsoredRent } from './rent/use-sponsored-rent.ts'
import type { SponsoredFee } from './sponsored-fee.ts'
import { useSponsoredApi } from './use-sponsored-api.ts'

/** The sponsored fee of the flow's transaction: its price, the user's choice and the rent. */
export function useSponsoredFeeOfFlow(): SponsoredFee {
  const { state, source } = useSendFlowState()
  const { account, parentAccount } = state.account
  const { transaction, bridgePending } = state.transaction
  const actions = useSendFlowActions()
  const { currentStep, navigation } = useSendFlowNavigation()
  const fiatCurrency = useAppSelector(counterValueCurrencySelector)
  const fiatUnit = fiatCurrency.units[0]
  const locale = useAppSelector(localeSelector)

  const mainAccount = account ? getMainAccount(account, parentAccount) : undefined
  const nativeUnit = useMaybeAccountUnit(mainAccount)
  const { seam, getSeam } = useSponsoredApi(mainAccount)
  const rent = useSponsoredRent({ mainAccount, getSeam })
  const { phase } = rent.state
  const isIdle = phase === 'idle'

  const question = useTransactionIntent(mainAccount, seam && !bridgePending ? transaction : null)
  const offer = useSponsoredFeeQuote({
    ...question,
    mainAccount,
    seam,
    refresh: isIdle && (currentStep === 'AMOUNT' || currentStep === 'FEE_PAYMENT'),
    counterValueCurrency: fiatCurrency,
  })
  const { quote, savingsFiat } = offer
  const selection = useSponsoredFeeSelection({
    ...offer,
    phase,
    account,
    transaction,
    sponsoredFeeOptionId: seam?.feeOptionId,
    updateTransaction: actions.transaction.updateTransaction,
  })
  const { sponsoredSelected } = selection
  const isUnaffordable =
    !!(quote && account && transaction) &&
    !coversSponsoredFee(quote.value, { ...offer, account, transaction })

  const earlierRent = usePendingRentDelivery({ mainAccountId: mainAccount?.id, seam, idle: isIdle })
  useRenewedFees(earlierRent.deliveredAt)
  useTransferOutcome(rent)
  useGasSponsorshipTracking({
    ...offer,
    state: rent.state,
    fiatCurrency,
    track,
    provider: seam?.providerName,
    flowSessionId: useFlowSession().flowSessionId,
    properties: buildSendAnalyticsProperties(account, parentAccount, true, source),
  })

  return {
    available: offer.available,
    loading: offer.loading,
    isSelected: sponsoredSelected,
    sponsoredOptionId: seam?.feeOptionId ?? '',
    selectSponsored: selection.selectSponsored,
    selectStandard: selection.selectStandard,
    feeAsset: offer.feeAsset,
    feeCurrencyTicker: offer.feeCurrencyTicker,
    nativeTicker: mainAccount?.currency.ticker ?? '',
    providerName: seam?.providerName ?? '',
    amounts: getSponsoredFeeAmounts({ ...offer, nativeUnit, fiatUnit, locale }),
    savings: savingsFiat && formatCurrencyUnit(fiatUnit, savingsFiat, { locale, showCode: true }),
    isUnaffordable,
    isRentArriving: earlierRent.rentArriving,
    withoutWaivedProblems: status =>
      seam && sponsoredSelected ? withoutWaivedProblems(status, seam) : status,

    startRent() {
      const { intent } = question
      const mustWait = bridgePending || earlierRent.rentArriving || isUnaffordable
      if (!sponsoredSelected || !quote || !intent || mustWait) return false
      actions.operation.onRetry()
      // The intent holds the amount also of a transfer of everything.
      rent.start({ intent: { ...intent, useAllAmount: false }, approvedFee: quote.value })
      navigation.goToStep('SPONSORED_RENT_SIGNATURE')
      return true
    },
    rent: rent.state,
    payRent: rent.pay,
    refuseRent: rent.refuse,
    retryRent() {
      actions.operation.onRetry()
      rent.retry()
    },
    cancelRent() {
      rent.reset()
      actions.operation.onRetry()
      selection.resetSelection()
      navigation.goToStep('AMOUNT')
    },
  }
}

/** With the energy there, the transfer costs less than the bridge has worked out. */
function useRenewedFees(deliveredAt: number | null) {
  const { updateTransaction } = useSendFlowActions().transaction
  useEffect(() => {
    if (deliveredAt !== null) updateTransaction(transaction => ({ ...transaction }))
  }, [deliveredAt, updateTransaction])
}

/**
 * The step that signs the transfer reports to the flow alone. What was signed may be on its way, whatever
 * the error: signed once more, it could be paid twice. So that ends as it does without a sponsor.
 */
function useTransferOutcome({ state, dispatch }: ReturnType<typeof useSponsoredRent>) {
  const { operation } = useSendFlowState().state
  const { optimisticOperation, error, signed } = operation
  const report = useEffectEvent(() => {
    const { paymentTxId: signedPaymentTxId } = state
    if (optimisticOperation) dispatch({ type: 'TRANSFER_SUCCESS', signedPaymentTxId })
    else if (error && !signed) dispatch({ type: 'TRANSFER_FAILURE', error, signedPaymentTxId })
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each outcome
  useLayoutEffect(() => report(), [optimisticOperation, error])
}

function withoutWaivedProblems(
  status: TransactionStatus,
  { waivesErrorKeys, waivesWarningKeys }: EnergyRentSeam,
): TransactionStatus {
  return {
    ...status,
    errors: omit(status.errors, waivesErrorKeys),
    warnings: omit(status.warnings, waivesWarningKeys),
  }
}

function omit<Value>(record: Record<string, Value>, keys: string[]): Record<string, Value> {
  return Object.fromEntries(Object.entries(record).filter(([key]) => !keys.includes(key)))
}
