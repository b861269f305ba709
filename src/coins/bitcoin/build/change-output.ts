import type { CurrencyCodec } from '../address/currency-codec.ts'
import type { BuiltOutput } from './built-transaction.ts'
import { computeDustThreshold } from './dust-threshold.ts'
import { fromSatoshis } from './satoshis.ts'

/** Too little to be relayed goes to the fee. */
export function addChange(
  outputs: BuiltOutput[],
  value: bigint,
  address: string,
  crypto: CurrencyCodec,
): BuiltOutput[] {
  const script = crypto.toOutputScript(address)
  if (value <= computeDustThreshold(script, crypto)) return outputs
  return [...outputs, { script, value: fromSatoshis(value), address, isChange: true }]
}
