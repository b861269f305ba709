import { z } from 'zod'
import type { EvmCurrencyConfig } from '../config.ts'
import { type FeeData, TransactionType } from '../transaction.ts'
import { toFeeData } from './fee-data.ts'
import { numericText } from './node-shapes.ts'
import { ask, isUnsupportedMethod, type RpcClient } from './rpc-client.ts'

const blockSchema = z.object({ baseFeePerGas: numericText.nullish() })
const historySchema = z.object({
  baseFeePerGas: z.array(numericText).min(1),
  reward: z.array(z.array(numericText)).nullish(),
})

const GWEI = 10n ** 9n

/** One price for every speed: a node knows no others. */
export async function getRpcFeeData(
  client: RpcClient,
  config: EvmCurrencyConfig,
  type: TransactionType,
): Promise<FeeData> {
  const latest = blockSchema.parse(await ask(client, 'eth_getBlockByNumber', ['latest', false]))
  const { baseFeePerGas } = latest
  const atLeast = (price: bigint) => max(price, BigInt(config.minGasPrice ?? 0))
  const isEip1559 = type === TransactionType.eip1559 && !config.forceLegacyTransactions

  if (!isEip1559 || baseFeePerGas === undefined || baseFeePerGas === null) {
    const gasPrice = numericText.parse(await ask(client, 'eth_gasPrice'))
    return toFeeData({ gasPrice: atLeast(gasPrice) })
  }
  const { baseFee, tip } = await readMarket(client, config, baseFeePerGas)
  const maxPriorityFeePerGas = atLeast(tip || getDefaultTip(baseFee))
  return toFeeData({
    maxPriorityFeePerGas,
    maxFeePerGas: 2n * baseFee + maxPriorityFeePerGas,
    nextBaseFee: baseFee,
  })
}

/** The next block's base fee, and what others have lately added to it. */
async function readMarket(
  client: RpcClient,
  { feeHistoryBlockCount = 5, feeHistoryRewardPercentile = 50 }: EvmCurrencyConfig,
  latestBaseFee: bigint,
): Promise<{ baseFee: bigint; tip: bigint }> {
  try {
    const count = `0x${feeHistoryBlockCount.toString(16)}`
    const answer = await ask(client, 'eth_feeHistory', [
      count,
      'latest',
      [feeHistoryRewardPercentile],
    ])
    const { baseFeePerGas, reward } = historySchema.parse(answer)
    const tips = (reward ?? []).map(([tip = 0n]) => tip)
    const total = tips.reduce((sum, tip) => sum + tip, 0n)
    return {
      baseFee: baseFeePerGas.at(-1) ?? latestBaseFee,
      tip: tips.length > 0 ? total / BigInt(tips.length) : 0n,
    }
  } catch (error) {
    if (!isUnsupportedMethod(error)) throw error
    return { baseFee: latestBaseFee, tip: await readSuggestedTip(client) }
  }
}

async function readSuggestedTip(client: RpcClient): Promise<bigint> {
  try {
    return numericText.parse(await ask(client, 'eth_maxPriorityFeePerGas'))
  } catch (error) {
    if (!isUnsupportedMethod(error)) throw error
    return 0n
  }
}

/** In proportion, since a gwei is a fortune on some chains. */
function getDefaultTip(baseFee: bigint): bigint {
  const share = baseFee / 10n
  return share > GWEI ? GWEI : max(share, 1n)
}

function max(one: bigint, other: bigint): bigint {
  return one > other ? one : other
}
