import { encodeFunctionData, erc20Abi, hexToBytes } from 'viem'
import { isStakingIntent } from '#core/generic-bridge/transaction-intent.ts'
import { toPlainAddress } from '../address.ts'
import { type EvmContext, type EvmCurrencyConfig, type Logger, readEvmConfig } from '../config.ts'
import type { EvmIntent, StakingCall } from '../intent.ts'
import { getNodeApi } from '../node/get-node-api.ts'
import type { NodeApi } from '../node/node-api.ts'
import { buildStakingCall } from '../staking/contracts/staking-call.ts'
import { DEFAULT_GAS_LIMIT, TransactionType } from '../transaction.ts'

export type PreparedCall = Omit<StakingCall, 'data'> & { data?: Uint8Array }

export type FeeTools = {
  config: EvmCurrencyConfig
  node: NodeApi
  logger: Logger
}

export async function openFeeTools(context: EvmContext): Promise<FeeTools> {
  const config = await readEvmConfig(context)
  const { logger } = context
  return { config, logger, node: getNodeApi(config, logger) }
}

export function getRequestedType(
  { type }: Pick<EvmIntent, 'type'>,
  { forceLegacyTransactions }: EvmCurrencyConfig,
): TransactionType {
  const isLegacy = forceLegacyTransactions || type === 'send-legacy'
  return isLegacy ? TransactionType.legacy : TransactionType.eip1559
}

/** Whom the transaction goes to, with what. Of a token, that is not the recipient. */
export async function prepareCall(tools: FeeTools, intent: EvmIntent): Promise<PreparedCall> {
  const { recipient, amount, asset, data } = intent
  if (isStakingIntent(intent)) return buildStakingCall(tools.config, intent, tools.logger)
  if (asset.type === 'native') {
    const bytes = data?.type === 'buffer' ? data.value : undefined
    return { to: recipient, value: amount, ...(bytes?.length && { data: bytes }) }
  }
  if (!asset.assetReference) throw new Error(`The token ${asset.name ?? ''} names no contract`)
  return { to: asset.assetReference, value: 0n, data: encodeErc20Transfer(recipient, amount) }
}

export function encodeErc20Transfer(recipient: string, amount: bigint): Uint8Array {
  const args = [toPlainAddress(recipient), amount] as const
  return hexToBytes(encodeFunctionData({ abi: erc20Abi, functionName: 'transfer', args }))
}

/**
 * What a contract has to do can change until the block: a transfer needs half as much again when the
 * recipient's own tokens have left meanwhile. What is not used costs nothing.
 */
export async function chooseGasLimit(
  tools: FeeTools,
  intent: EvmIntent,
  call: PreparedCall,
): Promise<bigint> {
  const gas = await estimateGasLimit(tools, intent, call)
  return call.data?.length ? (gas * 3n) / 2n : gas
}

/**
 * Nodes estimate nothing that the sender cannot pay, and some tokens refuse to move nothing. Then the
 * status says what is missing.
 */
export async function estimateGasLimit(
  { node }: FeeTools,
  intent: EvmIntent,
  { to, value, data }: PreparedCall,
): Promise<bigint> {
  try {
    return await node.getGasEstimation(intent.sender, { recipient: to, amount: value, data })
  } catch (error) {
    if (await isAmountMissing(node, intent, value).catch(() => false))
      return BigInt(DEFAULT_GAS_LIMIT)
    throw error
  }
}

async function isAmountMissing(node: NodeApi, intent: EvmIntent, value: bigint): Promise<boolean> {
  const { sender, asset, amount } = intent
  const token = asset.type !== 'native' && asset.assetReference
  return token
    ? amount === 0n || (await node.getTokenBalance(sender, token)) < amount
    : (await node.getCoinBalance(sender)) < value
}
