import { cryptoFactory } from '../address/currency-codec.ts'
import { buildOutputs } from '../build/payment-outputs.ts'
import { estimateTxVsize } from '../build/transaction-size.ts'
import { getExplorer } from '../node/currency-explorer.ts'
import { createAddressWallet } from './address-wallet.ts'
import type { BitcoinIntent } from './bitcoin-intent.ts'
import { type FeeChoice, type FeeRates, resolveFeeRate } from './fee-rate.ts'
import { type Selection, selectUtxos } from './select-utxos.ts'
import { listSpendableUtxos } from './spendable-outputs.ts'

/** A fixed fee, in satoshis, is paid whatever the size; there is no rate to choose then. */
export type FeePlan = FeeChoice & { fixedFee?: bigint }

export type PaymentPlan = FeeRates & { selection: Selection; vsize: bigint }

/** Which outputs pay, and what it costs. */
export async function planAddressPayment(
  currencyId: string,
  { sender, recipient, amount, useAllAmount, data }: BitcoinIntent,
  { fixedFee, ...choice }: FeePlan,
  /** Where the coins go, if not to the recipient's address. */
  recipientScript?: Uint8Array,
): Promise<PaymentPlan> {
  const explorer = getExplorer(currencyId)
  const wallet = createAddressWallet(currencyId, sender)
  const { freshAddress } = wallet
  const [utxos, rates] = await Promise.all([
    listSpendableUtxos(explorer, freshAddress),
    resolveFeeRate(explorer, fixedFee === undefined ? choice : { feesStrategy: 'custom' }),
  ])

  const crypto = cryptoFactory(currencyId)
  const ends = {
    destAddress: recipientScript ? freshAddress : recipient,
    opReturnData: data?.opReturnData,
  }
  const outputs = buildOutputs(crypto, ends, amount > 0n ? amount : 1n).map(output =>
    output.address && recipientScript ? { ...output, script: recipientScript } : output,
  )
  const payment = { amount, useAllAmount, outputs, feePerByte: rates.feePerByte, fixedFee }
  const selection = selectUtxos(wallet, utxos, payment)

  const { inputs, change } = selection
  const changeOutputs = change > 0n ? [{ script: crypto.toOutputScript(freshAddress) }] : []
  const size = estimateTxVsize(wallet, Math.max(inputs.length, 1), [...outputs, ...changeOutputs])
  return { ...rates, selection, vsize: BigInt(Math.ceil(size)) }
}
