import { cryptoFactory } from '../../address/currency-codec.ts'
import type { XpubEngine } from '../../engine/xpub-engine.ts'
import type { BitcoinOutput } from '../../transaction-ends.ts'
import type { BuiltOutput, PaymentRequest } from '../built-transaction.ts'
import { createPaymentFees } from '../payment-fees.ts'
import { buildOutputs } from '../payment-outputs.ts'
import { sumValues, toSatoshis } from '../satoshis.ts'
import { computeMaxAmount } from './max-spendable.ts'
import type { PickedUtxos } from './picking-strategy.ts'

export type PaymentPlan = PickedUtxos & {
  /** In satoshis. */
  amount: bigint
  /** Without the change. */
  outputs: BuiltOutput[]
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
  const picked = request.utxoPickingStrategy(utxos, { amount, ...fees })
  return picked && { ...picked, amount, outputs }
}
