import { type AbiFunction, encodeFunctionData, hexToBytes } from 'viem'
import { isStakingIntent } from '#core/generic-bridge/transaction-intent.ts'
import type { EvmCurrencyConfig, Logger } from '../../config.ts'
import {
  type EvmIntent,
  isStakingOperation,
  type StakingCall,
  type StakingOperation,
  type StakingParams,
} from '../../intent.ts'
import { STAKING_CONFIG, type StakingChain } from './staking-config.ts'
import { prepareMonadUndelegateIntent } from './withdraw-slots.ts'
import { prepareZeroGravityUndelegateIntent } from './zero-gravity-shares.ts'

type Chain = Pick<EvmCurrencyConfig, 'name' | 'chainId'>

/** Asks the chain for what only it knows, then says whom to call with what. */
export async function buildStakingCall(
  config: EvmCurrencyConfig,
  intent: EvmIntent,
  logger: Logger,
): Promise<StakingCall> {
  const withSlot = await prepareMonadUndelegateIntent(config, intent, logger)
  const whole = await prepareZeroGravityUndelegateIntent(config, withSlot, logger)
  return buildStakingTransaction(config, whole)
}

export function buildStakingTransaction(config: Chain, intent: EvmIntent): StakingCall {
  if (!isStakingIntent(intent)) throw new Error('Intent must be a staking intent')
  const chain = getStakingChain(config)
  const { mode, sender, amount, txValue } = intent
  if (!isStakingOperation(mode)) throw new Error(`Invalid staking operation: ${mode}`)

  const abiFunction = getStakingFunction(config, mode)
  const args = buildStakingParams(config, mode, { ...intent, delegator: sender })
  const isPaid = abiFunction.stateMutability === 'payable'
  return {
    to: chain.contractAddress({ mode, valAddress: intent.valAddress }),
    data: hexToBytes(encodeFunctionData({ abi: [abiFunction], args })),
    value: isPaid ? chain.value({ mode, amount, txValue }) : 0n,
  }
}

/** What the contract's function takes, in its order and units. */
export function buildStakingParams(
  config: Chain,
  operation: StakingOperation,
  params: StakingParams,
): unknown[] {
  const { calldataAmountScale = 1n, leastShares = 0n } = getStakingChain(config)
  return getStakingFunction(config, operation).inputs.map(({ name, type }) => {
    const value = params[name as keyof StakingParams]
    const isMissing = value === undefined || value === ''
    if (isMissing || (name === 'shares' && BigInt(value) < leastShares)) {
      const purpose = isNeededAlways(name) ? 'staking' : operation
      throw new Error(`${config.name} ${purpose} requires ${name}`)
    }
    if (name === 'amount') return BigInt(value) / calldataAmountScale
    return type.startsWith('uint') ? BigInt(value) : value
  })
}

function isNeededAlways(name: string | undefined): boolean {
  return name === 'valAddress' || name === 'valId' || name === 'delegator'
}

export function getStakingChain({ name, chainId }: Chain): StakingChain {
  const chain = STAKING_CONFIG[chainId]
  if (!chain) throw new Error(`Unsupported staking currency: ${name}`)
  return chain
}

function getStakingFunction(config: Chain, operation: StakingOperation): AbiFunction {
  const { abi, functions } = getStakingChain(config)
  const found = findStakingFunction({ abi, functions }, operation)
  if (!found) throw new Error(`Unsupported transaction type for ${config.name}: ${operation}`)
  return found
}

export function findStakingFunction(
  { abi, functions }: Pick<StakingChain, 'abi' | 'functions'>,
  operation: StakingOperation,
): AbiFunction | undefined {
  const name = functions[operation]
  return abi.find((item): item is AbiFunction => item.type === 'function' && item.name === name)
}
