import { BigNumber } from '#core/amounts/big-number.ts'
import type { KaspaUtxo } from '../node/indexer.ts'
import { computeStorageMass, estimateKaspaMass, feeForMass, MAX_STORAGE_MASS } from './mass.ts'

/** More would make the transaction too large for the network. */
export const MAX_INPUTS = 88
/** Sompi. Less than this cannot stand in an output of its own. */
export const DUST_LIMIT = 20_000_000
/** What one more input and a change output cost, roughly: smaller change is not worth them. */
const WORTHWHILE_CHANGE_MASS = 1530

export type KaspaSelection<Utxo extends KaspaUtxo = KaspaUtxo> = {
  utxos: Utxo[]
  /** Zero when there is no change output. */
  changeAmount: BigNumber
  fee: BigNumber
}

/** The oldest first, in the list itself. */
export function sortKaspaUtxos<Utxo extends KaspaUtxo>(utxos: Utxo[]): Utxo[] {
  return utxos.sort(({ utxoEntry: a }, { utxoEntry: b }) => {
    const [scoreA, scoreB] = [BigInt(a.blockDaaScore), BigInt(b.blockDaaScore)]
    if (scoreA !== scoreB) return scoreA < scoreB ? -1 : 1
    return a.amount.comparedTo(b.amount) ?? 0
  })
}

export function sumUtxoAmounts(utxos: KaspaUtxo[]): BigNumber {
  return BigNumber.sum(0, ...utxos.map(({ utxoEntry }) => utxoEntry.amount))
}

export function getMaxSpendable(
  utxos: KaspaUtxo[],
  isLongRecipient: boolean,
  feeRate: BigNumber.Value = 1,
): BigNumber {
  const spent = sortKaspaUtxos(utxos).slice(0, MAX_INPUTS)
  return BigNumber.max(0, sumUtxoAmounts(spent).minus(getFeeOfAll(spent, isLongRecipient, feeRate)))
}

/** Of a payment that spends as many as it can, and one at least. */
export function getFeeOfAll(
  { length }: KaspaUtxo[],
  isLongRecipient: boolean,
  feeRate: BigNumber.Value,
): BigNumber {
  const count = Math.min(Math.max(length, 1), MAX_INPUTS)
  return feeForMass(estimateKaspaMass(count, false, isLongRecipient), feeRate)
}

/** Takes one output after the other until they pay for everything, with change if it can be. */
export function selectKaspaUtxos<Utxo extends KaspaUtxo>(
  utxos: Utxo[],
  isLongRecipient: boolean,
  amount: BigNumber,
  feeRate: BigNumber.Value = 1,
): KaspaSelection<Utxo> {
  const candidates = sortKaspaUtxos(utxos).slice(0, MAX_INPUTS)
  if (getMaxSpendable(candidates, isLongRecipient, feeRate).lt(amount)) {
    throw new Error(`UTXO total amount is not sufficient for sending amount ${amount.toFixed()}`)
  }
  const leastFee = (count: number, withChange: boolean) =>
    feeForMass(estimateKaspaMass(count, withChange, isLongRecipient), feeRate)

  for (let count = 1; count <= candidates.length; count++) {
    const chosen = candidates.slice(0, count)
    const rest = sumUtxoAmounts(chosen).minus(amount)
    if (rest.lt(leastFee(count, false))) continue
    const change = rest.minus(leastFee(count, true))
    if (change.gte(0) && canHaveChange(chosen, amount, change)) {
      return { utxos: chosen, changeAmount: change, fee: rest.minus(change) }
    }
    const isWorthwhile = change.gt(new BigNumber(WORTHWHILE_CHANGE_MASS).times(feeRate))
    if (count < utxos.length && isWorthwhile) continue
    if (change.gt(DUST_LIMIT)) {
      throw new Error(
        `Unable to select UTXOs. Change ${change.toFixed()} Sompis is too high to be discarded.`,
      )
    }
    return { utxos: chosen, changeAmount: new BigNumber(0), fee: rest }
  }
  throw new Error("UTXOs can't be determined to fulfill the specified amount")
}

export function canHaveChange(inputs: KaspaUtxo[], amount: BigNumber, change: BigNumber): boolean {
  if (change.isZero()) return true
  const amounts = inputs.map(({ utxoEntry }) => utxoEntry.amount)
  return computeStorageMass(amounts, [amount, change]) <= MAX_STORAGE_MASS
}
