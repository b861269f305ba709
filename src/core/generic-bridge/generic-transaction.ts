import { changeHolders, hasTokenAccountType } from '#core/accounts/account-parts.ts'
import { listUncounted } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { updateTransactionIfChanged } from '#core/bridge-builders/transaction-record.ts'
import { PreviousTransactionPending } from '#core/errors/coin-errors.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { Account, TokenAccount } from '#core/model/account.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { GenericTransaction, Intent, IntentStatus } from '#core/model/coin-api.ts'
import type { Operation } from '#core/model/operation.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'
import type { ChainModule, ChainModules } from './chain-module.ts'
import { toBigInt, toBigNumber } from './integer-amounts.ts'
import { isPaidIn } from './intent-status.ts'
import { warnOfLoss } from './lost-payments.ts'
import { explainShortage, warnOfFees } from './needed-fees.ts'
import {
  getSendableBalance,
  listKnownAssets,
  recallBalances,
  withoutPending,
} from './reading/chain-balances.ts'
import { buildIntent, getFees, type IntentChanges, pickFeeAmounts } from './transaction-intent.ts'
import { isStakeAwaited, isUnderWay, refuseRepetition } from './under-way.ts'

export function createGenericTransaction(
  { family, hooks }: Pick<ChainModule, 'family' | 'hooks'>,
  account: Account,
): GenericTransaction {
  return {
    family,
    amount: new BigNumber(0),
    recipient: '',
    fees: null,
    useAllAmount: false,
    ...hooks.newTransaction?.(account),
  }
}

/** A fee that comes from outside was chosen by someone: no estimate may take its place. */
export function updateGenericTransaction(
  transaction: GenericTransaction,
  patch: Partial<GenericTransaction>,
): GenericTransaction {
  const { fees } = patch
  // Screens also hand back the whole transaction with a change of their own.
  if (fees === undefined || fees === transaction.fees || 'customFees' in patch) {
    return updateTransactionIfChanged(transaction, patch)
  }
  const customFees = fees ? { value: toBigInt(fees) } : undefined
  return updateTransactionIfChanged(transaction, { ...patch, customFees })
}

/** Asks the chain for the fees, unless the user has set them. */
export async function prepareGenericTransaction(
  module: ChainModule,
  sender: Account,
  transaction: GenericTransaction,
): Promise<GenericTransaction> {
  const { api, context, hooks } = module
  const account = withoutReplaced(sender, transaction)
  // Some chains could not tell what it costs.
  if (isUnderWay(module, account, transaction)) return transaction
  const intent = await buildIntent(module, account, transaction)
  const customFeesParameters = hooks.feesOf?.(transaction)?.parameters
  const fees =
    transaction.customFees ?? (await api.estimateFees(context, intent, { customFeesParameters }))
  return updateTransactionIfChanged(transaction, {
    fees: toBigNumber(fees.value),
    ...pickFeeAmounts(module, fees),
    ...hooks.applyFees?.(transaction, fees),
  })
}

export async function getGenericTransactionStatus(
  module: ChainModule,
  sender: Account,
  transaction: GenericTransaction,
): Promise<TransactionStatus> {
  const account = withoutReplaced(sender, transaction)
  if (isUnderWay(module, account, transaction)) return refuseRepetition()
  const { status } = await checkTransaction(module, account, transaction)
  const { errors, estimatedFees, amount, totalSpent, totalFees, ...rest } = status
  return {
    ...rest,
    errors: mustWait(module, account, transaction, errors)
      ? { ...errors, amount: new PreviousTransactionPending() }
      : errors,
    estimatedFees: toBigNumber(estimatedFees),
    amount: toBigNumber(amount),
    totalSpent: toBigNumber(totalSpent),
    ...(totalFees !== undefined && { totalFees: toBigNumber(totalFees) }),
  }
}

/** Whether it can be done once the account's pending operations have their block. */
function mustWait(
  module: ChainModule,
  account: Account,
  transaction: GenericTransaction,
  errors: IntentStatus['errors'],
): boolean {
  const rules = module.hooks.getChainSpecificRules?.().getTransactionStatus
  if (rules?.throwIfPendingOperation && listUncounted(account).length > 0) return true
  // Time brings neither coins nor an amount.
  const isOwnMistake = isErrorNamed(errors.amount, 'NotEnoughGas', 'AmountRequired')
  const isRefused = Object.keys(errors).length > 0 && !isOwnMistake
  return isRefused && isStakeAwaited(module, account, transaction)
}

/** The chain's own verdict, which also names the amount when everything is to be sent. */
export async function checkTransaction(
  module: ChainModule,
  sender: Account,
  transaction: GenericTransaction,
  changes?: IntentChanges,
): Promise<{ intent: Intent; status: IntentStatus }> {
  const { api, context } = module
  const account = withoutReplaced(sender, transaction)
  const [intent, allBalances] = await Promise.all([
    buildIntent(module, account, transaction, changes),
    recallBalances(module, account),
  ])
  const balances = withoutPending(allBalances, account, module)
  const customFees = getFees(module, transaction)
  const verdict = await api.validateIntent(context, intent, balances, { customFees })
  const status = explainShortage(module, transaction, intent, balances, verdict)
  // Many screens show the first warning only: that the payment would be lost comes before all others.
  const warned = warnOfFees(module, transaction, intent, balances, status)
  const heldAssets = listKnownAssets(module, account)
  return { intent, status: warnOfLoss(transaction, intent, warned, heldAssets) }
}

/** What a transaction takes the place of will not be spent beside it. */
function withoutReplaced(account: Account, { nonce = -1 }: GenericTransaction): Account {
  if (nonce < 0) return account
  const isKept = ({ transactionSequenceNumber }: Operation) => !transactionSequenceNumber?.eq(nonce)
  return changeHolders(account, holder => ({
    ...holder,
    pendingOperations: holder.pendingOperations.filter(isKept),
  }))
}

type EstimationInput = Parameters<AccountBridge<GenericTransaction>['estimateMaxSpendable']>[0]

/** A token is sent whole, unless it also pays the fee, as a coin does. */
export async function estimateGenericMaxSpendable(
  modules: ChainModules,
  { account, parentAccount, transaction }: EstimationInput,
  getEstimationRecipient: (account: Account) => string,
): Promise<BigNumber> {
  const isToken = hasTokenAccountType(account)
  const mainAccount = isToken ? parentAccount : account
  const module = mainAccount && modules(mainAccount.currency)
  if (!module || (isToken && !paysFees(module, account))) return getSendableBalance(account)
  const sendingAll = await prepareGenericTransaction(module, mainAccount, {
    ...createGenericTransaction(module, mainAccount),
    ...transaction,
    recipient: transaction?.recipient || getEstimationRecipient(mainAccount),
    subAccountId: isToken ? account.id : null,
    useAllAmount: true,
  })
  const { status } = await checkTransaction(module, mainAccount, sendingAll)
  return BigNumber.max(0, toBigNumber(status.amount))
}

function paysFees({ hooks }: ChainModule, { token }: TokenAccount): boolean {
  const { feeAsset, getAssetFromToken } = hooks
  const asset = feeAsset && getAssetFromToken?.(token, '')
  return !!asset && isPaidIn({ asset: feeAsset }, asset)
}
