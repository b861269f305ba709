import type { CoinApiContext, FeeEstimateOptions, Fees } from '#core/model/coin-api.ts'
import { decodeAddress } from '../address/address-forms.ts'
import { cryptoFactory } from '../address/currency-codec.ts'
import { buildOutputs } from '../build/payment-outputs.ts'
import { estimateTxVsize } from '../build/transaction-size.ts'
import { getExplorer } from '../node/currency-explorer.ts'
import { createAddressWallet } from './address-wallet.ts'
import type { BitcoinIntent } from './bitcoin-intent.ts'
import { type FeeChoice, resolveFeeRate } from './fee-rate.ts'
import { selectUtxos } from './select-utxos.ts'
import { listSpendableUtxos } from './spendable-outputs.ts'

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
  { sender, recipient, amount, useAllAmount, data }: BitcoinIntent,
  { customFeesParameters = {} }: FeeEstimateOptions = {},
): Promise<Fees> {
  const choice: FeeChoice = customFeesParameters
  const explorer = getExplorer(currencyId)
  const wallet = createAddressWallet(currencyId, sender)
  const [utxos, { feePerByte, relayFeePerByte }] = await Promise.all([
    listSpendableUtxos(explorer, wallet.freshAddress),
    resolveFeeRate(explorer, choice),
  ])

  const { freshAddress } = wallet
  const crypto = cryptoFactory(currencyId)
  // Before a recipient is typed, the sender stands in for it.
  const destAddress = decodeAddress(recipient, crypto.network) ? recipient : freshAddress
  const ends = { destAddress, opReturnData: data?.opReturnData }
  const outputs = buildOutputs(crypto, ends, amount > 0n ? amount : 1n)
  const payment = { amount, useAllAmount, outputs, feePerByte }
  const { inputs, fee, change, sufficient, amount: paid } = selectUtxos(wallet, utxos, payment)

  const changeOutputs = change > 0n ? [{ script: crypto.toOutputScript(freshAddress) }] : []
  const size = estimateTxVsize(wallet, Math.max(inputs.length, 1), [...outputs, ...changeOutputs])
  const isRateGiven = choice.feesStrategy !== 'custom' || choice.feePerByte !== undefined
  const parameters: FeeParameters = {
    relayFeePerByte,
    vsize: BigInt(Math.ceil(size)),
    inputCount: inputs.length,
    change,
    sufficient,
    ...(isRateGiven && { feePerByte }),
    ...(isRateGiven && useAllAmount && { amount: paid }),
  }
  return { value: fee, parameters }
}
