import { type Abi, toEventSelector } from 'viem'
import { MONAD, SEI_EVM, ZERO_GRAVITY } from '../../chain-ids.ts'
import type { EvmCurrencyConfig } from '../../config.ts'
import type { StakingConfig } from '../../intent.ts'
import { monadStaking, seiStaking, zeroGravityStaking } from './contract-interfaces.ts'

/** One chain's stakes, for the calls as well as for the screens. */
export type StakingChain = StakingConfig & {
  abi: Abi
  /** The contract gives back no fewer. */
  leastShares?: bigint
  /** What is on its way back as well. */
  listsAllStakes?: true
  /** Until coins that are taken back can be used again, rounded up. */
  unbondingDays?: number
}

/** Sei's contracts count in millionths of a coin. */
export const USEI_SCALE = 10n ** 12n
export const MONAD_STAKING_CONTRACT = '0x0000000000000000000000000000000000001000'

const SEI_STAKING = '0x0000000000000000000000000000000000001005'
const SEI_REWARDS = '0x0000000000000000000000000000000000001007'
const ZERO_GRAVITY_STAKING = '0xea224dBB52F57752044c0C86aD50930091F561B9'

/** Pays for taking the stake back later. */
const RESERVE = 10n ** 17n
const LEAST_0G_SHARES = 1_000_000_000n

/** By chain id. A chain without a published contract has no row: nobody's coins go to a guess. */
export const STAKING_CONFIG: Partial<Record<number, StakingChain>> = {
  [SEI_EVM]: {
    abi: seiStaking,
    functions: {
      delegate: 'delegate',
      undelegate: 'undelegate',
      redelegate: 'redelegate',
      claimReward: 'withdrawDelegationRewards',
      getStakedBalance: 'delegation',
    },
    contractAddress: call => (call?.mode === 'claimReward' ? SEI_REWARDS : SEI_STAKING),
    // It refuses coins that it cannot count.
    value: ({ amount }) => amount - (amount % USEI_SCALE),
    addressPrecompile: '0x0000000000000000000000000000000000001004',
    rewardsStrategy: {
      type: 'cosmos-rest',
      endpoint: '/cosmos/distribution/v1beta1/delegators/{address}/rewards',
      denom: 'usei',
      scale: USEI_SCALE,
    },
    unbondingStrategy: {
      type: 'cosmos-rest',
      endpoint: '/cosmos/staking/v1beta1/delegators/{address}/unbonding_delegations',
    },
    calldataAmountScale: USEI_SCALE,
    delegationMaxAmountReserve: RESERVE,
    maxRedelegations: 7,
    unbondingDays: 21,
    listsAllStakes: true,
    rewardsEventDecoder: {
      contractAddress: SEI_REWARDS,
      topic0: toEventSelector('DelegationRewardsWithdrawn(address,string,uint256)'),
      delegatorTopicIndex: 1,
      amountWordIndex: 1,
      scale: USEI_SCALE,
    },
  },

  [MONAD]: {
    abi: monadStaking,
    functions: {
      delegate: 'delegate',
      undelegate: 'undelegate',
      withdraw: 'withdraw',
      claimReward: 'claimRewards',
      compoundReward: 'compound',
    },
    contractAddress: () => MONAD_STAKING_CONTRACT,
    value: ({ amount }) => amount,
    rewardsStrategy: { type: 'none' },
    unbondingStrategy: { type: 'none' },
    delegationMaxAmountReserve: RESERVE,
    unbondingDays: 1,
    listsAllStakes: true,
    rewardsEventDecoder: {
      contractAddress: MONAD_STAKING_CONTRACT,
      topic0: toEventSelector('ClaimRewards(uint64,address,uint256,uint64)'),
      delegatorTopicIndex: 2,
      amountWordIndex: 0,
      scale: 1n,
    },
  },

  [ZERO_GRAVITY]: {
    abi: zeroGravityStaking,
    functions: {
      delegate: 'delegate',
      undelegate: 'undelegate',
      getStakedBalance: 'getDelegation',
    },
    contractAddress(call) {
      if (!call) return ZERO_GRAVITY_STAKING
      if (!call.valAddress) throw new Error('0G staking requires valAddress')
      return call.valAddress
    },
    value: ({ mode, amount, txValue }) => (mode === 'delegate' ? amount : (txValue ?? 0n)),
    rewardsStrategy: { type: 'none' },
    unbondingStrategy: { type: 'none' },
    delegationMaxAmountReserve: RESERVE,
    leastShares: LEAST_0G_SHARES,
    canUndelegate: ({ shares }) => shares === undefined || shares >= LEAST_0G_SHARES,
  },
}

/** Whether the balance holds what is staked. It can only where all of it is known. */
export function countsStakes({
  chainId,
  cosmosApiUri,
}: Pick<EvmCurrencyConfig, 'chainId' | 'cosmosApiUri'>): boolean {
  const { listsAllStakes = false, unbondingStrategy } = STAKING_CONFIG[chainId] ?? {}
  return listsAllStakes && (unbondingStrategy?.type === 'none' || !!cosmosApiUri)
}
