import type { CoinApiContext, FeeEstimateOptions, Fees } from '#core/model/coin-api.ts'
import { decodeAddress } from '../address/address-forms.ts'
import { cryptoFactory } from '../address/currency-codec.ts'
import type { BitcoinIntent } from './bitcoin-intent.ts'
import { type FeePlan, planAddressPayment } from './plan-address-payment.ts'

/** What the fees were estimated with, for the checks that follow. */
export type FeeParameters = {
  feePerByte?: bigint
  relayFeePerByte?: bigint
  vsize?: bigint
  inputCount?: number
  change?: bigint
  sufficient?: boolean
  /** What is left to pay when everything is sent. */
  amount?: bigint
}

export async function estimateFees(
  { currencyId }: CoinApiContext,
  intent: BitcoinIntent,
  { customFeesParameters = {} }: FeeEstimateOptions = {},
): Promise<Fees> {
  const choice: FeePlan = customFeesParameters
  const crypto = cryptoFactory(currencyId)
  // Before a recipient is typed, the sender stands in for it.
  const isTyped = decodeAddress(intent.recipient, crypto.network)
  const script = crypto.toOutputScript(isTyped ? intent.recipient : intent.sender)
  const { selection, vsize, feePerByte, relayFeePerByte } = await planAddressPayment(
    currencyId,
    intent,
    choice,
    script,
  )
  const { inputs, fee, change, sufficient, amount } = selection
  const isRateGiven = choice.feesStrategy !== 'custom' || choice.feePerByte !== undefined
  const parameters: FeeParameters = {
    relayFeePerByte,
    vsize,
    inputCount: inputs.length,
    change,
    sufficient,
    ...(isRateGiven && { feePerByte }),
    ...(isRateGiven && intent.useAllAmount && { amount }),
  }
  return { value: fee, parameters }
}
