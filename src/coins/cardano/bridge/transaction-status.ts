import { BigNumber } from '#core/amounts/big-number.ts'
import { isAddressSanctioned } from '#core/bridges/sanctions.ts'
import {
  AmountRequired,
  FeeNotLoaded,
  InvalidAddress,
  InvalidAddressBecauseDestinationIsAlsoSource,
  NotEnoughBalance,
  PreviousTransactionPending,
  RecipientRequired,
} from '#core/errors/coin-errors.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { AddressesSanctionedError } from '#core/errors/wallet-errors.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'
import { type CardanoAccount, getResources, isOwnKey } from '../account.ts'
import { getPaymentKey, readAddress, writeAddress } from '../address/address-text.ts'
import { getCardanoConfig } from '../config.ts'
import {
  CardanoFeeHigh,
  CardanoFeeTooHigh,
  CardanoInvalidPoolId,
  CardanoMemoExceededSizeError,
  CardanoMinAmountError,
  CardanoNotEnoughFunds,
  CardanoStakeKeyDepositError,
} from '../errors.ts'
import { getNetworkParameters } from '../network-parameters.ts'
import { buildTransaction } from '../transaction/build-transaction.ts'
import { toAda } from '../transaction/draft.ts'
import { getLeastCoins, parseAddress } from '../transaction/library.ts'
import { getPaidToken, getTokenAccount } from '../transaction/pay.ts'
import { type CardanoTransaction, isMemoValid } from '../transaction.ts'

const ZERO = new BigNumber(0)

export async function getTransactionStatus(
  account: CardanoAccount,
  transaction: CardanoTransaction,
): Promise<TransactionStatus> {
  const { amount, mode, memo } = transaction
  const refuse = (errors: Record<string, Error>): TransactionStatus => ({
    errors,
    warnings: {},
    estimatedFees: ZERO,
    amount,
    totalSpent: amount,
  })
  // The largest output goes first, so the next payment would spend it once more.
  if (account.pendingOperations.length > 0) {
    return refuse({ amount: new PreviousTransactionPending() })
  }
  if (getResources(account).utxos.length === 0 && mode !== 'send') {
    return refuse({ amount: new CardanoNotEnoughFunds() })
  }
  const addresses = await findSanctioned(account)
  if (addresses.length > 0) {
    return refuse({ sender: new AddressesSanctionedError(undefined, { addresses }) })
  }

  const status =
    mode === 'send' ? getSendStatus(account, transaction) : getStakingStatus(account, transaction)
  const { maxFeesWarning, maxFeesError } = getCardanoConfig(account.currency)
  if (status.estimatedFees.gt(maxFeesError)) throw new CardanoFeeTooHigh()
  if (status.estimatedFees.gt(maxFeesWarning)) status.warnings.feeTooHigh = new CardanoFeeHigh()
  if (!isMemoValid(memo)) status.errors.transaction = new CardanoMemoExceededSizeError()
  return status
}

async function findSanctioned(account: CardanoAccount): Promise<string[]> {
  const hexes = new Set(getResources(account).utxos.map(({ address }) => address))
  const addresses = [...hexes].map(writeAddress)
  const answers = await Promise.all(
    addresses.map(address => isAddressSanctioned(account.currency, address)),
  )
  return addresses.filter((_, index) => answers[index])
}

function getSendStatus(
  account: CardanoAccount,
  transaction: CardanoTransaction,
): TransactionStatus {
  const { recipient, useAllAmount, subAccountId, fees } = transaction
  const errors: Record<string, Error> = {}
  const warnings: Record<string, Error> = {}
  if (!fees) errors.fees = new FeeNotLoaded()

  const address = readAddress(recipient, getNetworkParameters(account.currency.id).networkId)
  if (!recipient) errors.recipient = new RecipientRequired()
  else if (!address) {
    const currencyName = account.currency.name
    errors.recipient = new InvalidAddress(undefined, { currencyName })
  } else if (isOwnKey(getResources(account), getPaymentKey(address))) {
    warnings.recipient = new InvalidAddressBecauseDestinationIsAlsoSource()
  }

  const estimatedFees = fees ?? ZERO
  const amount = subAccountId ? getPaidToken(account, transaction).amount : transaction.amount
  const totalSpent = subAccountId ? amount : amount.plus(estimatedFees)
  const most = subAccountId
    ? getTokenAccount(account, subAccountId).balance
    : account.spendableBalance
  const explainTooMuch = () => {
    const left = BigNumber.max(1, most.minus(estimatedFees))
    const isHopeless = address && !subAccountId && findSmallAmount(account, address, left)
    return isHopeless ? new CardanoNotEnoughFunds() : new NotEnoughBalance()
  }
  const problem =
    (address && !subAccountId && !useAllAmount && findSmallAmount(account, address, amount)) ||
    (!useAllAmount && !amount.gt(0) && new AmountRequired()) ||
    (!useAllAmount && totalSpent.gt(most) && explainTooMuch()) ||
    (subAccountId && amount.isZero() && new NotEnoughBalance()) ||
    (address && findBuildProblem(account, transaction))
  if (problem) errors.amount = problem
  return { errors, warnings, estimatedFees, amount, totalSpent }
}

function findSmallAmount(
  account: CardanoAccount,
  address: string,
  amount: BigNumber,
): Error | undefined {
  const { utxoCostPerByte } = getResources(account).protocolParams
  const least = getLeastCoins(parseAddress(address), [], utxoCostPerByte)
  if (!amount.gt(0) || amount.gte(least)) return undefined
  return new CardanoMinAmountError(undefined, { amount: toAda(least) })
}

const reasons = [
  'AlreadyDone',
  'CardanoNotEnoughFunds',
  'CardanoMinAmountError',
  'CardanoTransactionTooLarge',
  'CardanoVoteRequired',
]

/** What the user can do something about. Everything else is thrown. */
function findBuildProblem(
  account: CardanoAccount,
  transaction: CardanoTransaction,
): Error | undefined {
  if (!isMemoValid(transaction.memo)) return undefined
  try {
    buildTransaction(account, transaction)
    return undefined
  } catch (error) {
    if (isErrorNamed(error, ...reasons)) return error
    throw error
  }
}

const isPoolId = (text = '') => /^[0-9a-f]{56}$/i.test(text)

function getStakingStatus(
  account: CardanoAccount,
  transaction: CardanoTransaction,
): TransactionStatus {
  const { mode, poolId, fees, delegation, protocolParams } = transaction
  const errors: Record<string, Error> = {}
  if (!fees) errors.fees = new FeeNotLoaded()
  const hasTarget = mode === 'undelegate' || isPoolId(poolId)
  const problem = hasTarget ? findBuildProblem(account, transaction) : undefined
  if (!hasTarget) errors.poolId = new CardanoInvalidPoolId()
  if (problem) errors.amount = problem

  const isNew = mode === 'delegate' && !delegation?.status
  const deposit = isNew ? new BigNumber(protocolParams?.stakeKeyDeposit ?? 0) : ZERO
  if (account.spendableBalance.lt(deposit)) {
    errors.amount = new CardanoStakeKeyDepositError(undefined, { depositAmount: toAda(deposit) })
  }
  const estimatedFees = fees ?? ZERO
  const totalSpent = estimatedFees.plus(deposit)
  return { errors, warnings: {}, estimatedFees, amount: ZERO, totalSpent }
}
