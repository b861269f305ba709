import { cryptoFactory } from '../../address/currency-codec.ts'
import type { XpubEngine } from '../../engine/xpub-engine.ts'
import type { BitcoinOutput } from '../../transaction-ends.ts'
import type { BuiltOutput, PaymentRequest } from '../built-transaction.ts'
import { createPaymentFees } from '../payment-fees.ts'
import { buildOutputs } from '../payment-outputs.ts'
import { sumValues, toSatoshis } from '../satoshis.ts'
import { computeMaxAmount } from './max-spendable.ts'
import { pickLargest } from './pick-in-order.ts'
import type { PickedUtxos } from './picking-strategy.ts'

export type PaymentPlan = PickedUtxos & {
  /** In satoshis. */
  amount: bigint
  /** Without the change. */
  outputs: BuiltOutput[]
  /** Set when the payment needs more outputs than the network takes: what it can pay with the largest. */
  mostAtOnce?: bigint
}

/** Nothing when the outputs do not cover the payment. */
export function planPayment(
  engine: XpubEngine,
  utxos: BitcoinOutput[],
  request: PaymentRequest,
): PaymentPlan | undefined {
  const amount = request.useAllAmount
    ? computeMaxAmount(engine, utxos, request)
    : toSatoshis(request.amount)
  if (amount > sumValues(utxos) || (amount <= 0n && request.useAllAmount)) return undefined
  const outputs = buildOutputs(cryptoFactory(engine.currencyId), request, amount)
  const fees = createPaymentFees(engine, request.feePerByte, outputs)
  const need = { amount, ...fees }
  const isTooLarge = ({ unspentUtxos }: PickedUtxos) => unspentUtxos.length > fees.mostInputs
  const picked = request.utxoPickingStrategy(utxos, need)
  if (!picked || !isTooLarge(picked)) return picked && { ...picked, amount, outputs }
  const fewest = pickLargest(utxos, need) ?? picked
  if (!isTooLarge(fewest)) return { ...fewest, amount, outputs }
  const largest = fewest.unspentUtxos.slice(0, fees.mostInputs)
  const mostAtOnce = sumValues(largest) - BigInt(fees.feeOf(largest.length, false))
  return { ...fewest, amount, outputs, mostAtOnce }
}
