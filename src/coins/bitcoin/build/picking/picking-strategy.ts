import type { BitcoinOutput } from '../../transaction-ends.ts'
import { sumValues, toSatoshis } from '../satoshis.ts'

/** What the picked outputs have to cover, in satoshis. */
export type PaymentNeed = {
  amount: bigint
  /** The whole fee of a transaction with so many inputs. */
  feeOf(inputCount: number, hasChange: boolean): number
  /** What each input adds to it. */
  inputFee: number
}

export type PickedUtxos = {
  unspentUtxos: BitcoinOutput[]
  fee: number
  /** There is more than the payment needs, also after the fee for one more output. */
  needsChange: boolean
}

/** Gives nothing when all the outputs together do not cover the payment. */
export type PickingStrategy = (utxos: BitcoinOutput[], need: PaymentNeed) => PickedUtxos | undefined

export function settlePicked(unspentUtxos: BitcoinOutput[], need: PaymentNeed): PickedUtxos {
  const { length } = unspentUtxos
  const feeWithChange = need.feeOf(length, true)
  const needsChange = sumValues(unspentUtxos) - need.amount >= feeWithChange
  return {
    unspentUtxos,
    needsChange,
    fee: needsChange ? feeWithChange : need.feeOf(length, false),
  }
}

/** The other outputs make a payment dearer. */
export function listWorthwhile(utxos: BitcoinOutput[], inputFee: number): BitcoinOutput[] {
  return utxos.filter(({ value }) => toSatoshis(value) > inputFee)
}
