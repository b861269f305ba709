import { toError } from '#core/errors/typed-error.ts'
import { addressFromOutputScript } from '../../address/currency-codec.ts'
import type { XpubEngine } from '../../engine/xpub-engine.ts'
import type { Explorer } from '../../explorer/explorer.ts'
import { getIncrementalRelayFeeRate } from '../../explorer/network-info.ts'
import { RbfBuildError } from '../../model/errors.ts'
import { assembleTransaction } from '../assemble-transaction.ts'
import type { BuildRequest, BuiltInput, BuiltTransaction } from '../built-transaction.ts'
import { addChange } from '../change-output.ts'
import { createPaymentFees } from '../payment-fees.ts'
import { buildOutputs } from '../payment-outputs.ts'
import { fromSatoshis, sumValues, toSatoshis } from '../satoshis.ts'
import { estimateTxVsize } from '../transaction-size.ts'
import { enforceRbfAbsoluteFeeIncrease } from './fee-increase.ts'
import { fetchSpendingTransaction } from './spending-transaction.ts'

type ReplacementRequest = BuildRequest & { originalTxId: string }

/** Spends exactly what the pending transaction spends, so that only one of them gets into a block. */
export async function buildReplacement(
  engine: XpubEngine,
  explorer: Explorer,
  request: ReplacementRequest,
): Promise<BuiltTransaction> {
  try {
    return await replace(engine, explorer, request)
  } catch (cause) {
    const { message } = toError(cause)
    throw new RbfBuildError(`Failed to build RBF transaction: ${message}`, {}, { cause })
  }
}

async function replace(
  engine: XpubEngine,
  explorer: Explorer,
  request: ReplacementRequest,
): Promise<BuiltTransaction> {
  const { crypto, derivationMode } = engine
  const { changeAddress, minReplacementFeeSat = 0, originalTxId } = request
  const [replaced, relayRate] = await Promise.all([
    fetchSpendingTransaction(explorer, originalTxId),
    getIncrementalRelayFeeRate(explorer),
  ])
  const inputs = replaced.inputs.map(
    ({ txHex, script, value, hash, outputIndex, sequence }): BuiltInput => ({
      ...{ txHex, output_hash: hash, output_index: outputIndex, sequence, block_height: null },
      ...{ value: fromSatoshis(value), address: addressFromOutputScript(script, crypto) },
    }),
  )

  const amount = toSatoshis(request.amount)
  const payments = buildOutputs(crypto, request, amount)
  const usualFee = createPaymentFees(engine, request.feePerByte, payments).feeOf(
    inputs.length,
    true,
  )
  const fee = Math.max(usualFee, minReplacementFeeSat)
  const total = sumValues(inputs)
  const change = total - amount - BigInt(fee)
  const wanted = addChange(payments, change, changeAddress.address, crypto)
  const size = estimateTxVsize(derivationMode, inputs.length, wanted)
  const outputs = enforceRbfAbsoluteFeeIncrease(wanted, {
    increase: Number(total - sumValues(wanted)) - replaced.fee,
    required: Math.ceil(Math.max(size, replaced.virtualSize) * relayRate.toNumber()),
    ownAddress: changeAddress.address,
    crypto,
  })
  return assembleTransaction(engine, { inputs, outputs, changeAddress })
}
