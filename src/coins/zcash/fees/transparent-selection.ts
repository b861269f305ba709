import { listTakenUtxos } from '#coins/bitcoin/bridge/taken-utxos.ts'
import { toInputKey } from '#coins/bitcoin/operation-extra.ts'
import type { BitcoinOutput } from '#coins/bitcoin/transaction-ends.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { ZcashAccount } from '../account.ts'
import { DUST_THRESHOLD } from '../errors.ts'
import type { ZcashTransaction } from '../transaction.ts'
import type { ZcashTransferType } from '../transfer-type.ts'
import { transparentTransferFee } from './zip-317.ts'

/** Devices take no more, and the network's fee grows with each. */
export const MOST_INPUTS = 32

/** The largest ones. */
export function getTopUtxos(utxos: BitcoinOutput[]): BitcoinOutput[] {
  return utxos
    .toSorted((one, other) => other.value.comparedTo(one.value) ?? 0)
    .slice(0, MOST_INPUTS)
}

/** Without those that a payment of this wallet has spent since the last sync. */
export function listFreeUtxos(account: ZcashAccount): BitcoinOutput[] {
  const taken = new Set(listTakenUtxos(account).map(toInputKey))
  return (account.bitcoinResources?.utxos ?? []).filter(utxo => !taken.has(toInputKey(utxo)))
}

/** What a payment out of the transparent balance spends: all of these. */
export function getCandidateInputs(
  account: ZcashAccount,
  { selectedUtxos }: Partial<ZcashTransaction> = {},
): BitcoinOutput[] {
  return selectedUtxos ?? getTopUtxos(listFreeUtxos(account))
}

/** The account has the money, but not in as many coins as fit into one transaction. */
export function exceedsUtxoLimit(
  account: ZcashAccount,
  transaction: ZcashTransaction,
  needed: BigNumber,
): boolean {
  const all = transaction.selectedUtxos ?? listFreeUtxos(account)
  const candidates = getCandidateInputs(account, transaction)
  return all.length > MOST_INPUTS && needed.gt(sumValues(candidates)) && needed.lte(sumValues(all))
}

export const sumValues = (coins: { value: BigNumber }[]): BigNumber =>
  BigNumber.sum(0, ...coins.map(({ value }) => value))

export type TransparentPayment = {
  amount: BigNumber
  useAllAmount?: boolean
  transferType: ZcashTransferType
}

export type TransparentSelection = {
  totalInput: BigNumber
  fee: BigNumber
  changeAmount: BigNumber
}

/** Nothing when the coins do not cover the payment. */
export function computeTransparentSelection(
  coins: BitcoinOutput[],
  { amount, useAllAmount, transferType }: TransparentPayment,
  marginalFee: BigNumber,
): TransparentSelection | undefined {
  if (coins.length === 0) return undefined
  const totalInput = sumValues(coins)
  const feeFor = (outputs: number) =>
    transparentTransferFee(coins.length, outputs, transferType, marginalFee)
  if (useAllAmount) {
    const fee = feeFor(1)
    return totalInput.gt(fee) ? { totalInput, fee, changeAmount: new BigNumber(0) } : undefined
  }
  const fee = feeFor(2)
  const changeAmount = totalInput.minus(amount).minus(fee)
  if (changeAmount.lt(0)) return undefined
  // Nodes refuse outputs that small, so it goes to the fee.
  if (changeAmount.lt(DUST_THRESHOLD)) {
    return { totalInput, fee: fee.plus(changeAmount), changeAmount: new BigNumber(0) }
  }
  return { totalInput, fee, changeAmount }
}

export function estimateTransparentMaxSpendable(
  coins: BitcoinOutput[],
  transferType: ZcashTransferType,
  marginalFee: BigNumber,
): BigNumber {
  if (coins.length === 0) return new BigNumber(0)
  const fee = transparentTransferFee(coins.length, 1, transferType, marginalFee)
  return BigNumber.max(sumValues(coins).minus(fee), 0)
}
