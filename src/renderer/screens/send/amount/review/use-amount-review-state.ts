import { getMainAccount, hasTokenAccountType } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { sendFeatures } from '#core/coin-modules/send-features.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { getSendableBalance } from '#core/generic-bridge/reading/chain-balances.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { CoinControl } from '#core/model/send-features.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import { isCurrencyTradeable } from '#design/host/host.ts'
import { useFeeProblem } from '#renderer/screens/flow-frame/fees/use-fee-problem.ts'
import type { SendTransactionActions } from '../../flow/flow-types.ts'
import { type AmountMessage, findProblem } from '../message/amount-message.ts'

export type AmountReviewState = {
  mainAccount: Account
  accountCurrency: CryptoCurrency
  updateTransactionWithPatch(patch: Partial<TransactionCommon>): void
  hasAmount: boolean
  /** The transaction says whom it pays and how much, so that its fee can be worked out. */
  shouldPrepare: boolean
  amountComputationPending: boolean
  maxAvailable: BigNumber
  hasInsufficientFundsError: boolean
  /** The account has more, but the user keeps coins out. Buying is no answer to that. */
  choiceProblem: AmountMessage | undefined
  /** The account has enough for any ordinary fee: buying more is no answer to this one. */
  isFeeToBlame: boolean
  hasErrors: boolean
  reviewLabel: string
  /** The button leads to the device; otherwise it leads to buying what is missing. */
  reviewShowIcon: boolean
  reviewDisabled: boolean
}

type Options = {
  account: AccountLike
  parentAccount?: Account | null | undefined
  transaction: TransactionCommon
  status: TransactionStatus
  bridgePending: boolean
  transactionActions: Pick<SendTransactionActions, 'updateTransaction'>
  /** What pays, if the account has several balances; null while that is not known. */
  chosenBalance?: BigNumber | null | undefined
}

/** What can be sent, and what the main button does. */
export function useAmountReviewState(o: Options): AmountReviewState {
  const { account, parentAccount, transaction, status, bridgePending } = o
  const { t } = useTranslation()
  // At hand at once: what was typed must be in the transaction when the field is drawn again.
  const bridge = useAccountBridge(account, parentAccount)
  const mainAccount = getMainAccount(account, parentAccount)
  const { currency } = mainAccount

  const hasAmount = !!transaction.useAllAmount || transaction.amount.gt(0)
  const shouldPrepare = transaction.recipient !== '' && hasAmount
  const amountComputationPending = bridgePending && shouldPrepare
  const hasErrors = Object.values(status.errors).some(error => error)
  const hasInsufficientFundsError = isInsufficientFunds(status, transaction)
  const isFeeExtreme = isErrorNamed(useFeeProblem(o), 'FeeOutOfOrdinary')
  const sendable = getSendableBalance(account)
  const available = o.chosenBalance ? BigNumber.min(sendable, o.chosenBalance) : sendable
  const isAmountThere = !!transaction.useAllAmount || transaction.amount.lte(available)
  const isFeeToBlame = hasInsufficientFundsError && isFeeExtreme && isAmountThere
  const lacksChosenCoins =
    hasInsufficientFundsError && keepsCoinsOut({ account: mainAccount, transaction, status })
  const leadsToBuying =
    hasInsufficientFundsError &&
    !isFeeToBlame &&
    !lacksChosenCoins &&
    isCurrencyTradeable('BUY', currency)

  return {
    mainAccount,
    accountCurrency: currency,
    hasAmount,
    shouldPrepare,
    amountComputationPending,
    hasErrors,
    hasInsufficientFundsError,
    isFeeToBlame,
    choiceProblem: lacksChosenCoins
      ? { type: 'error', text: t('newSendFlow.coinControl.notEnoughChosen') }
      : undefined,
    updateTransactionWithPatch: patch =>
      o.transactionActions.updateTransaction(latest => bridge.updateTransaction(latest, patch)),
    // A token's transfer is paid for from its parent account.
    maxAvailable: BigNumber.max(
      0,
      available.minus(hasTokenAccountType(account) ? 0 : status.estimatedFees),
    ),
    reviewLabel: leadsToBuying
      ? t('newSendFlow.getFunds', { currency: currency.ticker || 'CRYPTO' })
      : t('newSendFlow.review'),
    reviewShowIcon: !leadsToBuying,
    reviewDisabled: (hasErrors && !leadsToBuying) || !hasAmount || amountComputationPending,
  }
}

function keepsCoinsOut(o: Parameters<CoinControl['listCoins']>[0]): boolean {
  const coinControl = sendFeatures.getCoinControl(o.account.currency)
  const strategy = coinControl?.getStrategy(o.transaction)
  const isCustom = coinControl?.strategies.find(({ value }) => value === strategy)?.isCustom
  return !!isCustom && coinControl.listCoins(o).some(({ isExcluded }) => isExcluded)
}

/** Without NotEnoughVTHO: what can be bought here is the network's coin, which does not pay VeChain's fees. */
const lacksCoins =
  /^NotEnough(SpendableBalance|Balance|Gas|ParentBalanceForFees)$|NotEnoughFunds|Insufficient|Balance(Below|TooLow)|ParentAccountCannotPayFees/

/** When all that there is is too little. Whoever has typed such an amount may have more to send. */
const needsMore =
  /DustLimit|BelowDust|Minimum(Amount)?$|MinAmount|DestinationNotCreated|BelowRent|ActivationFeeNotCovered|BelowAccountCreationFee/

/** Goes by the error that the user reads. */
function isInsufficientFunds(
  status: TransactionStatus,
  { useAllAmount }: TransactionCommon,
): boolean {
  const problem = findProblem(status)
  if (problem?.type !== 'error') return false
  const { name } = problem.error
  return lacksCoins.test(name) || (!!useAllAmount && needsMore.test(name))
}
