import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { NotEnoughBalance } from '#core/errors/coin-errors.ts'
import { writeAssetAmount } from '#core/generic-bridge/intent-status.ts'
import { cryptoFactory } from '../address/currency-codec.ts'
import type { XpubEngine } from '../engine/xpub-engine.ts'
import { TooManyCoins } from '../errors.ts'
import type { Explorer } from '../node/explorer.ts'
import { assembleTransaction } from './assemble-transaction.ts'
import type { BuildRequest, BuiltInput, BuiltTransaction } from './built-transaction.ts'
import { addChange } from './change-output.ts'
import { planAvailablePayment } from './picking/plan-available-payment.ts'
import { buildReplacement } from './replacement/build-replacement.ts'
import { sumValues } from './satoshis.ts'

/** Decides what a payment spends, what comes back of it and what the fee is. */
export async function buildTx(
  engine: XpubEngine,
  explorer: Explorer,
  request: BuildRequest,
): Promise<BuiltTransaction> {
  const { changeAddress, replaced, sequence } = request
  if (replaced) return buildReplacement(engine, explorer, { ...request, replaced })

  const { plan, sources } = await planAvailablePayment(engine, explorer, request)
  if (!plan) throw new NotEnoughBalance()
  if (plan.mostAtOnce !== undefined) {
    const [unit] = getCryptoCurrencyById(engine.currencyId).units
    const mostAtOnce = writeAssetAmount({ unit }, plan.mostAtOnce)
    throw new TooManyCoins(undefined, { mostAtOnce })
  }
  const inputs = plan.unspentUtxos.map(
    ({ hash, outputIndex, address = '', value, blockHeight = null }): BuiltInput => ({
      txHex: sources.get(hash) ?? '',
      output_hash: hash,
      output_index: outputIndex,
      value,
      address,
      sequence,
      block_height: blockHeight,
    }),
  )
  const change = plan.needsChange ? sumValues(inputs) - plan.amount - BigInt(plan.fee) : 0n
  const crypto = cryptoFactory(engine.currencyId)
  const outputs = addChange(plan.outputs, change, changeAddress.address, crypto)
  return assembleTransaction(engine, { inputs, outputs, changeAddress })
}
