import { getAccountUnit } from '#core/accounts/account-parts.ts'
import { isInPlaceOf } from '#core/accounts/payment-pairs.ts'
import { listAwaited } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCurrencyConfigForIdSafe } from '#core/config/currency-config.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import { getPendingAmount } from '#core/generic-bridge/reading/chain-balances.ts'
import type { Account } from '#core/model/account.ts'
import type { BridgeExtensions, EditType } from '#core/model/account-bridge.ts'
import { type EvmCurrencyConfig, readEvmConfig } from '../config.ts'
import { getGasTracker } from '../node/gas-tracker.ts'
import { getNodeApi } from '../node/get-node-api.ts'
import {
  DEFAULT_GAS_LIMIT,
  type EvmTransaction,
  type FeeData,
  TransactionType,
} from '../transaction.ts'
import { applyFeeDataToTransaction, getEstimatedFees } from './transaction-fees.ts'

type EditMember =
  | 'isEditableOperation'
  | 'isStrategyDisabled'
  | 'getEditTransactionPatch'
  | 'getFormattedFeeFields'
  | 'hasMinimumFundsToSpeedUp'
  | 'hasMinimumFundsToCancel'
  | 'isTransactionConfirmed'

/** The members of the account's bridge that replace a pending transaction. */
export const editExtensions: Pick<BridgeExtensions<EvmTransaction>, EditMember> = {
  /** The patch asks the gas tracker what a replacement should pay. */
  isEditableOperation(account, operation) {
    const { blockHeight, type, transactionRaw, transactionSequenceNumber, missingSince } = operation
    const config = getCurrencyConfigForIdSafe<EvmCurrencyConfig>(account.currency.id)
    const isOwn = type !== 'IN' && !!transactionRaw && !!transactionSequenceNumber
    // It would replace what has been paid with its number since.
    const hasSuccessor =
      !!missingSince && listAwaited(account).some(one => isInPlaceOf(one, operation, account))
    return !blockHeight && isOwn && !hasSuccessor && !!config && !!getGasTracker(config)
  },

  isStrategyDisabled({ transaction, feeData }) {
    const least = getLeastFeeData(transaction)
    const offered = feeData as FeeData
    return getPriceNames(transaction).some(name => !findPrice(offered, name)?.gte(least[name] ?? 0))
  },

  getEditTransactionPatch,

  getFormattedFeeFields({ transaction, mainAccount, locale }) {
    const { gasPrice, maxFeePerGas, maxPriorityFeePerGas, additionalFees = 0 } = transaction
    const { units } = mainAccount.currency
    const coinUnit = getAccountUnit(mainAccount)
    const format = { showCode: true, disableRounding: true, locale }
    const writePrice = (price = new BigNumber(0)) =>
      formatCurrencyUnit(units[1] ?? coinUnit, price, format)
    return {
      formattedFeeValue: formatCurrencyUnit(
        coinUnit,
        getEstimatedFees(transaction).plus(additionalFees),
        format,
      ),
      formattedMaxPriorityFeePerGas: writePrice(maxPriorityFeePerGas),
      formattedMaxFeePerGas: writePrice(maxFeePerGas),
      formattedGasPrice: writePrice(gasPrice),
    }
  },

  async hasMinimumFundsToSpeedUp({ mainAccount, transaction }) {
    const { amount, subAccountId, useAllAmount } = transaction
    const sent = subAccountId || useAllAmount ? 0 : amount
    return getLeastFees(transaction).plus(sent).lte(getFunds(mainAccount, transaction))
  },

  async hasMinimumFundsToCancel({ mainAccount, transaction }) {
    const gasLimit = new BigNumber(DEFAULT_GAS_LIMIT)
    const cancellation = { ...transaction, gasLimit, customGasLimit: undefined }
    return getLeastFees(cancellation).lte(getFunds(mainAccount, transaction))
  },

  async isTransactionConfirmed({ currency, hash }) {
    const context = createCoinApiContext(currency.id)
    const node = getNodeApi(await readEvmConfig(context), context.logger)
    return (await node.getTransactionState(hash)) === 'confirmed'
  },
}

async function getEditTransactionPatch({
  account,
  transaction,
  editType,
}: {
  account: Account
  transaction: EvmTransaction
  editType: EditType
}): Promise<Partial<EvmTransaction>> {
  const { currency, freshAddress } = account
  if (transaction.nonce < 0) throw new Error('There is no transaction to replace')
  const config = await readEvmConfig(createCoinApiContext(currency.id))
  const tracker = getGasTracker(config)
  if (!tracker) throw new Error(`No gas tracker found for currency ${currency.id}`)
  const useEIP1559 = transaction.type === TransactionType.eip1559
  const gasOptions = await tracker.getGasOptions({ config, options: { useEIP1559 } })

  const least = getLeastFeeData(transaction)
  const chosen = { ...gasOptions.fast }
  for (const name of getPriceNames(transaction)) {
    const fast = findPrice(gasOptions.fast, name)
    if (!fast) throw new Error(`gasOptions.fast.${name} is required`)
    chosen[name] = BigNumber.max(fast, least[name] ?? 0)
  }
  const isFast = getPriceNames(transaction).every(name =>
    chosen[name]?.eq(findPrice(gasOptions.fast, name) ?? 0),
  )
  const replacement = applyFeeDataToTransaction(
    editType === 'cancel' ? buildCancellation(transaction, freshAddress) : transaction,
    chosen,
  )
  return {
    ...replacement,
    useAllAmount: !!replacement.useAllAmount && !canRepeatAmount(account, replacement),
    // Those of the prices above are still to be reckoned.
    fees: undefined,
    gasOptions,
    feesStrategy: isFast ? 'fast' : 'custom',
  }
}

/** Everything is more than it was when something has come since. */
function canRepeatAmount(account: Account, transaction: EvmTransaction): boolean {
  const { mode, amount, subAccountId } = transaction
  if (mode !== 'send' || amount.isZero()) return false
  const cost = getEstimatedFees(transaction).plus(transaction.additionalFees ?? 0)
  return !!subAccountId || amount.plus(cost).lte(getFunds(account, transaction))
}

/** Nothing, paid to oneself. What the pending transaction wanted is named, so that it goes away. */
function buildCancellation(transaction: EvmTransaction, ownAddress: string): EvmTransaction {
  return {
    ...transaction,
    mode: 'send',
    amount: new BigNumber(0),
    recipient: ownAddress,
    recipientDomain: undefined,
    useAllAmount: false,
    subAccountId: null,
    assetReference: undefined,
    assetOwner: undefined,
    data: undefined,
    nft: undefined,
    valAddress: undefined,
    valId: undefined,
    dstValAddress: undefined,
    withdrawId: undefined,
    gasLimit: new BigNumber(DEFAULT_GAS_LIMIT),
    customGasLimit: undefined,
  }
}

type PriceName = 'gasPrice' | 'maxFeePerGas' | 'maxPriorityFeePerGas'

function getPriceNames({ type }: EvmTransaction): PriceName[] {
  return type === TransactionType.eip1559 ? ['maxFeePerGas', 'maxPriorityFeePerGas'] : ['gasPrice']
}

/** Where the tracker knows only one price, it stands for both of a transaction. */
const findPrice = (offered: FeeData, name: PriceName): BigNumber | null =>
  offered[name] ?? offered.gasPrice

/** Nodes take a replacement only when each of its prices is a tenth higher. */
function getLeastFeeData(transaction: EvmTransaction): FeeData {
  const raise = (price?: BigNumber) => price?.times(1.1).integerValue(BigNumber.ROUND_CEIL) ?? null
  return {
    gasPrice: raise(transaction.gasPrice),
    maxFeePerGas: raise(transaction.maxFeePerGas),
    maxPriorityFeePerGas: raise(transaction.maxPriorityFeePerGas),
    nextBaseFee: null,
  }
}

function getLeastFees(transaction: EvmTransaction): BigNumber {
  return getEstimatedFees(applyFeeDataToTransaction(transaction, getLeastFeeData(transaction)))
}

/** The coins that the account can send, without what its other pending transactions will take. */
function getFunds(account: Account, { nonce }: EvmTransaction): BigNumber {
  const pendingOperations = account.pendingOperations.filter(
    ({ transactionSequenceNumber }) => !transactionSequenceNumber?.eq(nonce),
  )
  return account.spendableBalance.minus(getPendingAmount({ ...account, pendingOperations }))
}
