import type { Crafted, Fees } from '#core/model/coin-api.ts'
import type { EvmContext } from '../config.ts'
import { GasEstimateUnavailableError } from '../errors.ts'
import type { EvmIntent } from '../intent.ts'
import { toFeeFields } from '../node/fee-data.ts'
import { isFeesStrategy, TransactionType } from '../transaction.ts'
import type { FeeParameters } from './estimate-fees.ts'
import {
  chooseGasLimit,
  type FeeTools,
  getRequestedType,
  openFeeTools,
  prepareCall,
} from './prepare-call.ts'
import { serializeFields, type TransactionFields } from './serialize-transaction.ts'

export async function craftEvmTransaction(
  context: EvmContext,
  intent: EvmIntent,
  { customFees }: { customFees?: Fees } = {},
): Promise<Crafted> {
  const parameters: FeeParameters = customFees?.parameters ?? {}
  const tools = await openFeeTools(context)
  const { config, node } = tools
  const call = await prepareCall(tools, intent)
  const [gasLimit, nonce, fees] = await Promise.all([
    parameters.customGasLimit ?? parameters.gasLimit ?? chooseGasLimit(tools, intent, call),
    intent.sequence ?? node.getTransactionCount(intent.sender),
    chooseFees(tools, parameters.type ?? getRequestedType(intent, config), parameters),
  ])
  if (gasLimit <= 0n) throw new GasEstimateUnavailableError()
  const { chainId } = config
  const fields = { ...call, ...fees, gasLimit, nonce: Number(nonce), chainId }
  return { transaction: serializeFields(fields) }
}

type ChosenFees = Pick<
  TransactionFields,
  'type' | 'gasPrice' | 'maxFeePerGas' | 'maxPriorityFeePerGas'
>

/** Those that the user has seen. Only who brings none gets those of the moment. */
async function chooseFees(
  { node }: FeeTools,
  type: TransactionType,
  parameters: FeeParameters,
): Promise<ChosenFees> {
  const own = readFees(type, parameters)
  if (own) return own
  const feesStrategy = isFeesStrategy(parameters.feesStrategy) ? parameters.feesStrategy : undefined
  const market = toFeeFields(await node.getFeeData({ type, feesStrategy }))
  // A chain without a base fee has only the older kind of price.
  const found = readFees(type, market) ?? readFees(TransactionType.legacy, market)
  if (!found) throw new Error('The node gave no price for gas')
  return found
}

function readFees(type: TransactionType, fees: FeeParameters): ChosenFees | undefined {
  const { gasPrice, maxFeePerGas, maxPriorityFeePerGas } = fees
  if (type === TransactionType.legacy)
    return typeof gasPrice === 'bigint' ? { type, gasPrice } : undefined
  const isWhole = typeof maxFeePerGas === 'bigint' && typeof maxPriorityFeePerGas === 'bigint'
  return isWhole ? { type, maxFeePerGas, maxPriorityFeePerGas } : undefined
}
