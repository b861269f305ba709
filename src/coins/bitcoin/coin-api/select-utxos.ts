import { BigNumber } from '#core/amounts/big-number.ts'
import { cryptoFactory } from '../address/currency-codec.ts'
import { computeDustThreshold } from '../build/dust-threshold.ts'
import { createPaymentFees, type PaymentFees } from '../build/payment-fees.ts'
import { pickDeepFirst } from '../build/picking/pick-in-order.ts'
import { listWorthwhile } from '../build/picking/picking-strategy.ts'
import { sumValues } from '../build/satoshis.ts'
import type { BitcoinOutput } from '../transaction-ends.ts'
import type { AddressWallet } from './address-wallet.ts'

type Payment = {
  amount: bigint
  useAllAmount?: boolean
  /** Without the change. */
  outputs: { script: Uint8Array }[]
  /** In satoshis per virtual byte. */
  feePerByte: bigint
  /** In satoshis, in place of what follows from the size. */
  fixedFee?: bigint | undefined
}

export type Selection = {
  inputs: BitcoinOutput[]
  fee: bigint
  change: bigint
  amount: bigint
  /** The outputs cover the payment. */
  sufficient: boolean
}

export function selectUtxos(
  wallet: AddressWallet,
  utxos: BitcoinOutput[],
  { amount, useAllAmount, outputs, feePerByte, fixedFee }: Payment,
): Selection {
  const bySize = createPaymentFees(wallet, new BigNumber(String(feePerByte)), outputs)
  const fees = fixedFee === undefined ? bySize : { ...bySize, feeOf: () => Number(fixedFee) }
  if (useAllAmount) return selectAll(utxos, fees)

  const picked = pickDeepFirst(utxos.toSorted(compareIds), { amount, ...fees })
  if (!picked) {
    const fee = BigInt(fees.feeOf(utxos.length, true))
    return { inputs: utxos, fee, change: 0n, amount, sufficient: false }
  }
  const { unspentUtxos: inputs } = picked
  const rest = sumValues(inputs) - amount
  const change = rest - BigInt(fees.feeOf(inputs.length, true))
  const crypto = cryptoFactory(wallet.currencyId)
  const isDust = change < computeDustThreshold(crypto.toOutputScript(wallet.freshAddress), crypto)
  return isDust
    ? { inputs, fee: rest, change: 0n, amount, sufficient: true }
    : { inputs, fee: rest - change, change, amount, sufficient: true }
}

function selectAll(utxos: BitcoinOutput[], { inputFee, feeOf }: PaymentFees): Selection {
  const inputs = listWorthwhile(utxos, inputFee)
  const fee = BigInt(feeOf(inputs.length, false))
  const rest = sumValues(inputs) - fee
  const sufficient = rest > 0n
  return { inputs, fee, change: 0n, amount: sufficient ? rest : 0n, sufficient }
}

/** So that the same outputs are picked whatever order the explorer gives them in. */
function compareIds(one: BitcoinOutput, other: BitcoinOutput): number {
  return one.hash.localeCompare(other.hash) || one.outputIndex - other.outputIndex
}
