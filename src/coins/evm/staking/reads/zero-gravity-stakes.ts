import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import type { Stake } from '#core/model/coin-api.ts'
import type { EvmCurrencyConfig, Logger } from '../../config.ts'
import { getNodeApi } from '../../node/get-node-api.ts'
import { zeroGravityStaking as abi } from '../contracts/contract-interfaces.ts'
import { type Caller, readContract, skipRefusal } from '../contracts/read-contract.ts'
import { getCoinAsset } from './stake-asset.ts'

export async function fetchZeroGravityStakes(
  config: EvmCurrencyConfig,
  delegator: string,
  logger: Logger,
  validators: string[],
): Promise<Stake[]> {
  const node = getNodeApi(config, logger)
  const stakes = await mapWithConcurrencyLimit(10, validators, async validator => {
    const reading = readPosition(node, delegator, validator)
    const message = 'Failed to fetch stake for validator'
    const position = await skipRefusal(reading, logger, message, { validator })
    if (!position?.amount) return []
    const { amount, shares } = position
    return {
      uid: `${validator}-${validator}-${delegator}`,
      address: delegator,
      delegate: validator,
      state: 'active',
      asset: getCoinAsset(config),
      amount,
      actions: [],
      details: { contractAddress: validator, validator, shares },
    }
  })
  return stakes.flat()
}

/** A share is worth what all coins make of all shares. */
async function readPosition(node: Caller, delegator: string, validator: string) {
  const [[, shares], coins, allShares] = await Promise.all([
    readContract(node, validator, {
      abi,
      functionName: 'getDelegation',
      args: [delegator as `0x${string}`],
    }),
    readContract(node, validator, { abi, functionName: 'tokens', args: [] }),
    readContract(node, validator, { abi, functionName: 'delegatorShares', args: [] }),
  ])
  return { shares, amount: allShares > 0n ? (coins * shares) / allShares : 0n }
}
