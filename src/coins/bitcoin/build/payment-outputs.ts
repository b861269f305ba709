import { BigNumber } from '#core/amounts/big-number.ts'
import type { CurrencyCodec } from '../address/currency-codec.ts'
import type { BuiltOutput, PaymentRequest } from './built-transaction.ts'
import { fromSatoshis } from './satoshis.ts'

/** In satoshis. Larger payments are cut into several outputs. */
export const OUTPUT_VALUE_MAX = BigInt(Number.MAX_SAFE_INTEGER)

/** What the payment itself needs, without any change. */
export function buildOutputs(
  crypto: CurrencyCodec,
  { destAddress, opReturnData }: Pick<PaymentRequest, 'destAddress' | 'opReturnData'>,
  amount: bigint,
): BuiltOutput[] {
  const outputs: BuiltOutput[] = []
  if (opReturnData) {
    const script = crypto.toOpReturnOutputScript(opReturnData)
    outputs.push({ script, value: new BigNumber(0), address: null, isChange: false })
  }
  const script = crypto.toOutputScript(destAddress)
  for (let rest = amount; rest > 0n; rest -= OUTPUT_VALUE_MAX) {
    const value = rest < OUTPUT_VALUE_MAX ? rest : OUTPUT_VALUE_MAX
    outputs.push({ script, value: fromSatoshis(value), address: destAddress, isChange: false })
  }
  return outputs
}
