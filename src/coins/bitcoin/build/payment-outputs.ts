import { BigNumber } from '#core/amounts/big-number.ts'
import { NotEnoughBalance } from '#core/errors/coin-errors.ts'
import type { CurrencyCodec } from '../address/currency-codec.ts'
import type { BuiltOutput, PaymentRequest } from './built-transaction.ts'
import { fromSatoshis } from './satoshis.ts'

/** In satoshis. Larger payments are cut into several outputs. */
const OUTPUT_VALUE_MAX = BigInt(Number.MAX_SAFE_INTEGER)
/** More than any chain has: cut into outputs, it could fill the memory. */
const TOO_MUCH = 2n ** 64n

/** What the payment itself needs, without any change. */
export function buildOutputs(
  crypto: CurrencyCodec,
  { destAddress, opReturnData }: Pick<PaymentRequest, 'destAddress' | 'opReturnData'>,
  amount: bigint,
): BuiltOutput[] {
  if (amount >= TOO_MUCH) throw new NotEnoughBalance()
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
