import type { Intent } from '#core/model/coin-api.ts'
import type { OperationType } from '#core/model/operation.ts'

export const STAKING_OPERATIONS = [
  'delegate',
  'undelegate',
  'redelegate',
  'withdraw',
  'getStakedBalance',
  'getUnstakedBalance',
  'claimReward',
  'compoundReward',
] as const
export type StakingOperation = (typeof STAKING_OPERATIONS)[number]

export function isStakingOperation(value: unknown): value is StakingOperation {
  return STAKING_OPERATIONS.some(operation => operation === value)
}

/** What else is done with a stake is about the whole of it. */
export const MODES_WITH_AMOUNT: readonly string[] = ['delegate', 'undelegate', 'redelegate']

/** How the history names them; the others change nothing. */
export const STAKING_OPERATION_TYPES: Partial<Record<StakingOperation, OperationType>> = {
  delegate: 'DELEGATE',
  undelegate: 'UNDELEGATE',
  redelegate: 'REDELEGATE',
  withdraw: 'WITHDRAW_UNBONDED',
  claimReward: 'REWARD',
  compoundReward: 'REWARD',
}

export type CalldataBytes = { type: 'buffer'; value: Uint8Array }
export type EvmIntent = Intent<CalldataBytes | { type: 'none' }> & {
  /** Of a stake: coins to attach to the call, and what 0G counts stakes in. */
  txValue?: bigint
  shares?: bigint
}

export type StakingParams = {
  valAddress?: string
  valId?: string
  amount: bigint
  dstValAddress?: string
  delegator?: string
  withdrawId?: string
  shares?: bigint
}

type CosmosRest = { type: 'cosmos-rest'; endpoint: string }

/** What one chain's staking contract asks for and tells. */
export type StakingConfig = {
  /** The contract's function for each operation that is offered. */
  functions: Partial<Record<StakingOperation, string>>
  /** Without an argument: the staking contract. */
  contractAddress(call?: { mode: StakingOperation; valAddress?: string }): string
  /** The coins that a call carries, if its function takes any. */
  value(call: { mode: StakingOperation; amount: bigint; txValue?: bigint }): bigint
  /** Of chains that also answer as Cosmos chains do: the contract that translates addresses. */
  addressPrecompile?: string
  rewardsStrategy: { type: 'none' } | (CosmosRest & { denom: string; scale: bigint })
  unbondingStrategy: { type: 'none' } | CosmosRest
  /** Between the contract's amounts and the coin's smallest unit. */
  calldataAmountScale?: bigint
  /** Kept back when the whole balance is delegated. */
  delegationMaxAmountReserve?: bigint
  canUndelegate?(details: { shares?: bigint }): boolean
  maxRedelegations?: number
  rewardsEventDecoder?: RewardsEventDecoder
}

/** Where a receipt's logs say what a claimed reward was worth. */
export type RewardsEventDecoder = {
  contractAddress: string
  topic0: string
  delegatorTopicIndex: number
  amountWordIndex: number
  scale: bigint
}

export type StakingCall = { to: string; data: Uint8Array; value: bigint }
