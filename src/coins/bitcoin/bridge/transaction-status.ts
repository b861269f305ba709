import { BigNumber } from '#core/amounts/big-number.ts'
import { isAddressSanctioned } from '#core/bridges/sanctions.ts'
import { AmountRequired, FeeTooHigh } from '#core/errors/coin-errors.ts'
import { isErrorNamed, toError } from '#core/errors/typed-error.ts'
import { AddressesSanctionedError } from '#core/errors/wallet-errors.ts'
import { findShortage } from '#core/generic-bridge/needed-fees.ts'
import { log } from '#core/log/log.ts'
import { type BitcoinAccount, getBitcoinWalletAccount } from '../account.ts'
import { cryptoFactory } from '../address/currency-codec.ts'
import { computeDustThreshold } from '../build/dust-threshold.ts'
import { computeMaxAmount, estimateFeeOfAll } from '../build/picking/max-spendable.ts'
import { fromSatoshis } from '../build/satoshis.ts'
import { DustLimit } from '../errors.ts'
import type { BitcoinTransaction, BitcoinTransactionStatus } from '../transaction.ts'
import type { BitcoinInput } from '../transaction-ends.ts'
import { buildAccountTx } from './build-account-transaction.ts'
import { findFieldErrors } from './field-errors.ts'
import { makePaymentRequest } from './payment-request.ts'
import { summarizeBuiltTx, type TransactionSummary } from './transaction-summary.ts'

/** Builds the transaction to tell what it costs, or why it cannot be sent. */
export async function getTransactionStatus(
  account: BitcoinAccount,
  transaction: BitcoinTransaction,
): Promise<BitcoinTransactionStatus> {
  const { opReturnData, changeAddress, useAllAmount } = transaction
  const { errors, fees, txInputs, txOutputs } = await tryToBuild(account, transaction)
  // Taking back a pending payment pays nobody, whatever the amount says.
  const isCancellation = !!transaction.replaceTxId && transaction.recipient === changeAddress
  const change = txOutputs.filter(({ isChange }) => isChange)
  const totalSpent = sumValues(txInputs).minus(sumValues(change))
  const amount = useAllAmount || isCancellation ? totalSpent.minus(fees) : transaction.amount
  log('bitcoin', `${txInputs.length} inputs, totalSpent ${totalSpent} amount ${amount}`)

  const sanctioned = await findSanctioned(account, txInputs)
  if (sanctioned.length > 0)
    errors.sender = new AddressesSanctionedError(undefined, { addresses: sanctioned })
  if (!errors.amount && !useAllAmount && !amount.gt(0) && !isCancellation)
    errors.amount = new AmountRequired()
  if (!errors.recipient && isDust(account, transaction.recipient, amount))
    errors.dustLimit = new DustLimit()
  const isFeeHigh = amount.gt(0) && fees.times(10).gt(amount)
  return {
    errors,
    warnings: isFeeHigh ? { feeTooHigh: new FeeTooHigh() } : {},
    estimatedFees: fees,
    amount,
    totalSpent,
    txInputs,
    txOutputs,
    changeAddress,
    opReturnData: opReturnData && new TextDecoder().decode(opReturnData),
  }
}

/** The field that each failure of a build is shown at. */
const fieldsByError: Readonly<Record<string, string>> = {
  NotEnoughBalance: 'amount',
  TooManyCoins: 'amount',
  RbfBuildError: 'replacement',
}

type Attempt = TransactionSummary & { errors: Record<string, Error> }

async function tryToBuild(
  account: BitcoinAccount,
  transaction: BitcoinTransaction,
): Promise<Attempt> {
  const nothing = { fees: new BigNumber(0), txInputs: [], txOutputs: [] }
  const errors = findFieldErrors(account, transaction)
  if (Object.keys(errors).length > 0) return { ...nothing, errors }
  try {
    const built = await buildAccountTx(account, transaction)
    return { ...summarizeBuiltTx(built, transaction.rbf), errors }
  } catch (thrown) {
    const error = toError(thrown)
    const field = fieldsByError[error.name]
    if (!field) throw error
    const isTooMuch = isErrorNamed(error, 'NotEnoughBalance') && !transaction.replaceTxId
    return {
      ...nothing,
      errors: { [field]: isTooMuch ? explainTooMuch(account, transaction) : error },
    }
  }
}

function explainTooMuch(account: BitcoinAccount, transaction: BitcoinTransaction): Error {
  const { currency, bitcoinResources } = account
  const { xpub: engine } = getBitcoinWalletAccount(account)
  const payment = makePaymentRequest(account, transaction)
  // What waits for a block, or is kept out by the user, is there nevertheless.
  const utxos = bitcoinResources?.utxos ?? []
  return findShortage(currency, {
    most: fromSatoshis(computeMaxAmount(engine, utxos, payment)),
    least: getLeast(account, transaction.recipient),
    fee: estimateFeeOfAll(engine, utxos.length, payment),
  })
}

const isDust = (account: BitcoinAccount, recipient: string, amount: BigNumber): boolean =>
  amount.gt(0) && amount.lt(getLeast(account, recipient))

function getLeast({ currency }: BitcoinAccount, recipient: string): number {
  const crypto = cryptoFactory(currency.id)
  return computeDustThreshold(crypto.toOutputScript(recipient), crypto)
}

async function findSanctioned(
  { currency }: BitcoinAccount,
  inputs: BitcoinInput[],
): Promise<string[]> {
  const addresses = [...new Set(inputs.flatMap(({ address }) => address ?? []))]
  const isListed = await Promise.all(
    addresses.map(address => isAddressSanctioned(currency, address)),
  )
  return addresses.filter((_, index) => isListed[index])
}

function sumValues(ends: { value?: BigNumber }[]): BigNumber {
  return ends.reduce((sum, { value = 0 }) => sum.plus(value), new BigNumber(0))
}
