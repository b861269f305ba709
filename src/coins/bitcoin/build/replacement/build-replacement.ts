import { NotEnoughBalance } from '#core/errors/coin-errors.ts'
import { toError } from '#core/errors/typed-error.ts'
import { addressFromOutputScript, cryptoFactory } from '../../address/currency-codec.ts'
import type { XpubEngine } from '../../engine/xpub-engine.ts'
import { isWithoutExplorer, RbfBuildError } from '../../errors.ts'
import type { Explorer } from '../../node/explorer.ts'
import { getIncrementalRelayFeeRate } from '../../node/network-info.ts'
import { assembleTransaction } from '../assemble-transaction.ts'
import type { BuildRequest, BuiltInput, BuiltTransaction } from '../built-transaction.ts'
import { addChange } from '../change-output.ts'
import { createPaymentFees } from '../payment-fees.ts'
import { buildOutputs } from '../payment-outputs.ts'
import { fromSatoshis, sumValues, toSatoshis } from '../satoshis.ts'
import { estimateTxVsize } from '../transaction-size.ts'
import { enforceRbfAbsoluteFeeIncrease } from './fee-increase.ts'
import { getReplacementFloor } from './replacement-floor.ts'
import { fetchSpendingTransaction } from './spending-transaction.ts'

type ReplacementRequest = BuildRequest & Required<Pick<BuildRequest, 'replaced'>>

/** Spends exactly what the pending transaction spends, so that only one of them gets into a block. */
export async function buildReplacement(
  engine: XpubEngine,
  explorer: Explorer,
  request: ReplacementRequest,
): Promise<BuiltTransaction> {
  try {
    return await replace(engine, explorer, request)
  } catch (cause) {
    if (isWithoutExplorer(cause)) throw cause
    const { message } = toError(cause)
    throw new RbfBuildError(`Failed to build RBF transaction: ${message}`, {}, { cause })
  }
}

async function replace(
  engine: XpubEngine,
  explorer: Explorer,
  request: ReplacementRequest,
): Promise<BuiltTransaction> {
  const crypto = cryptoFactory(engine.currencyId)
  const { changeAddress, feePerByte } = request
  const replaced = await fetchSpendingTransaction(explorer, request.replaced.id)
  const { leastFee } = await getReplacementFloor(explorer, replaced, request.replaced.bumpRatio)
  const relayRate = await getIncrementalRelayFeeRate(explorer)
  const inputs = replaced.inputs.map(
    ({ txHex, script, value, hash, outputIndex, sequence }): BuiltInput => ({
      txHex,
      output_hash: hash,
      output_index: outputIndex,
      sequence,
      block_height: null,
      value: fromSatoshis(value),
      address: addressFromOutputScript(script, crypto),
    }),
  )

  const total = sumValues(inputs)
  // A payment that is taken back pays nobody: what the fee leaves is all change.
  const isCancellation = request.destAddress === changeAddress.address
  const amount = isCancellation ? 0n : toSatoshis(request.amount)
  const payments = buildOutputs(crypto, request, amount)
  const { feeOf } = createPaymentFees(engine, feePerByte, payments)
  const rest = total - sumValues(payments)
  const change = rest - BigInt(Math.max(feeOf(inputs.length, true), leastFee))
  const outputs = addChange(payments, change, changeAddress.address, crypto)
  // Without change, all that is left is the fee, and may be less than the user wants to pay.
  const isFeeTooLow = outputs.length === payments.length && rest < feeOf(inputs.length, false)
  if (outputs.length === 0 || isFeeTooLow) throw new NotEnoughBalance()
  const size = Math.max(estimateTxVsize(engine, inputs.length, outputs), replaced.virtualSize)
  return assembleTransaction(engine, {
    inputs,
    outputs: enforceRbfAbsoluteFeeIncrease(outputs, {
      increase: Number(total - sumValues(outputs)) - replaced.fee,
      required: Math.ceil(size * relayRate.toNumber()),
      crypto,
    }),
    changeAddress,
  })
}
