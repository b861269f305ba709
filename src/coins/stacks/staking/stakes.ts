import { shareCalls } from '#core/async/async-cache.ts'
import type { Stake } from '#core/model/coin-api.ts'
import { ifTold } from '#core/network/if-told.ts'
import { fetchPoxInfo } from '../node/ask-indexer.ts'
import { fetchEarnedStakerRewards, fetchStakerInfo } from '../node/read-contract.ts'

/** Older versions of the chain's contract knew no pools of this kind. */
const FIRST_VERSION = 5

/** One at most. It can be extended at any time, and be cut short while it has cycles to come. */
export const getStacksStakes = shareCalls(
  async (address: string): Promise<Stake[]> => {
    const { contract_id, current_cycle } = await fetchPoxInfo()
    if (Number(/-(\d+)$/.exec(contract_id)?.[1] ?? 0) < FIRST_VERSION) return []
    const info = await fetchStakerInfo(contract_id, address)
    if (!info) return []
    const { amountUstx, firstRewardCycle, numCycles, signer } = info
    const isEnding = current_cycle.id >= firstRewardCycle + numCycles - 1
    const rewards = await ifTold(
      fetchEarnedStakerRewards(contract_id, signer, current_cycle.id, address),
    )
    return [
      {
        uid: address,
        address,
        delegate: signer,
        state: isEnding ? 'deactivating' : 'active',
        actions: isEnding ? ['extend'] : ['extend', 'undelegate'],
        asset: { type: 'native' },
        amount: amountUstx,
        details: {
          firstRewardCycle,
          numCycles,
          currentCycle: current_cycle.id,
          rewardAsset: 'sbtc',
          ...(rewards !== undefined && { amountRewarded: String(rewards) }),
        },
      },
    ]
  },
  address => address,
)
