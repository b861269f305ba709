import type { CurrencyCodec } from '../../address/currency-codec.ts'
import type { BuiltOutput } from '../built-transaction.ts'
import { computeDustThreshold } from '../dust-threshold.ts'

type FeeIncrease = {
  /** By how much the fee is above that of the transaction to replace, in satoshis. */
  increase: number
  /** By how much it has to be: nodes want a replacement to pay for its own way. */
  required: number
  crypto: CurrencyCodec
}

/** Takes what the fee lacks from the change. */
export function enforceRbfAbsoluteFeeIncrease(
  outputs: BuiltOutput[],
  { increase, required, crypto }: FeeIncrease,
): BuiltOutput[] {
  const shortfall = required - increase
  if (shortfall <= 0) return outputs
  const change = outputs.find(({ isChange }) => isChange)
  const rest = change?.value.minus(shortfall)
  if (change && rest?.gte(computeDustThreshold(change.script, crypto))) {
    return outputs.map(output => (output === change ? { ...change, value: rest } : output))
  }
  // What is too little to come back goes to the fee, as long as something else is paid.
  if (rest?.gte(0) && outputs.length > 1) return outputs.filter(output => output !== change)
  const reason = change
    ? `only ${change.value.toFixed()} sats come back to the account`
    : 'there is no change output to reduce (e.g. send-max)'
  throw new Error(
    `RBF requires an additional ${shortfall} sats fee increase but ${reason}. Cannot build a valid replacement.`,
  )
}
