import type { BigNumber } from '#core/amounts/big-number.ts'
import { cryptoFactory } from '../../address/currency-codec.ts'
import type { XpubEngine } from '../../engine/xpub-engine.ts'
import type { BitcoinOutput } from '../../transaction-ends.ts'
import type { PaymentRequest } from '../built-transaction.ts'
import { createPaymentFees } from '../payment-fees.ts'
import { buildOutputs } from '../payment-outputs.ts'
import { fromSatoshis, sumValues } from '../satoshis.ts'
import { listWorthwhile } from './picking-strategy.ts'
import { listSpendableUtxos } from './spendable-utxos.ts'

type Spending = Pick<PaymentRequest, 'destAddress' | 'opReturnData' | 'feePerByte'>

/** The largest amount that can be paid, in satoshis. Negative when not even the fee can. */
export function estimateAccountMaxSpendable(
  engine: XpubEngine,
  request: Spending & Pick<PaymentRequest, 'excludedUTXOs'>,
): BigNumber {
  const utxos = listSpendableUtxos(engine, request.excludedUTXOs)
  return fromSatoshis(computeMaxAmount(engine, utxos, request))
}

/** What a payment costs that spends all there is, be it worth that or not, and one output at least. */
export function estimateFeeOfAll(
  engine: XpubEngine,
  utxoCount: number,
  request: Spending,
): BigNumber {
  const outputs = buildOutputs(cryptoFactory(engine.currencyId), request, 1n)
  const { feeOf } = createPaymentFees(engine, request.feePerByte, outputs)
  return fromSatoshis(BigInt(feeOf(utxoCount || 1, true)))
}

/** What is left when everything that is worth its fee is spent at once. */
export function computeMaxAmount(
  engine: XpubEngine,
  utxos: BitcoinOutput[],
  request: Spending,
): bigint {
  const outputs = buildOutputs(cryptoFactory(engine.currencyId), request, sumValues(utxos))
  const fees = createPaymentFees(engine, request.feePerByte, outputs)
  const worthwhile = listWorthwhile(utxos, fees.inputFee)
  return sumValues(worthwhile) - BigInt(fees.feeOf(worthwhile.length, false))
}
