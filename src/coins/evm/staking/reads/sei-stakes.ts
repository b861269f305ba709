import { createAsyncCache } from '#core/async/async-cache.ts'
import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import {
  askLcd,
  askWholeLcdList,
  lcdDelegations,
  lcdRewards,
  lcdUnbondings,
  lcdValidators,
  readLcdValidators,
} from '#core/generic-bridge/reading/cosmos-lcd.ts'
import type { Page, Stake, Validator } from '#core/model/coin-api.ts'
import type { EvmCurrencyConfig, Logger } from '../../config.ts'
import type { StakingConfig } from '../../intent.ts'
import { getNodeApi } from '../../node/get-node-api.ts'
import { seiStaking } from '../contracts/contract-interfaces.ts'
import { readContract, skipRefusal } from '../contracts/read-contract.ts'
import { getStakingChain } from '../contracts/staking-call.ts'
import { USEI_SCALE } from '../contracts/staking-config.ts'
import { findCosmosAddress } from './cosmos-address.ts'
import { getCoinAsset } from './stake-asset.ts'

/**
 * The chain's other side knows which validators to ask for, the contract how much they hold. Where it refuses to
 * say, the list of delegations does.
 */
export async function fetchSeiStakes(
  config: EvmCurrencyConfig,
  delegator: string,
  logger: Logger,
): Promise<Stake[]> {
  if (!config.cosmosApiUri) return []
  const cosmosAddress = await findCosmosAddress(config, delegator, logger)
  if (!cosmosAddress) return []
  const path = `/cosmos/staking/v1beta1/delegations/${cosmosAddress}`
  const [delegations, rewards, unbondings] = await Promise.all([
    askWholeLcdList(config.cosmosApiUri, lcdDelegations, path),
    getRewardsByValidator(config, cosmosAddress, logger),
    fetchCosmosRestUnbondings(config, delegator, cosmosAddress),
  ])
  const stakes = await mapWithConcurrencyLimit(10, delegations, async delegation => {
    const { validatorAddress: validator } = delegation
    const reading = fetchDelegated(config, delegator, validator, logger)
    const message = 'Failed to fetch stake for validator'
    const { amount, denom } =
      (await skipRefusal(reading, logger, message, { validator })) ?? delegation
    const contract = getStakingChain(config).contractAddress()
    return {
      uid: `${contract}-${validator}-${delegator}`,
      ...describeStake(config, contract, delegator, validator),
      state: 'active',
      amount: toNativeUnits(amount, denom),
      amountRewarded: rewards.get(validator),
    }
  })
  const found = [...stakes.filter(({ amount }) => amount > 0n), ...unbondings]
  return found.length > 0 ? nameValidators(config, found, logger) : found
}

/** Without an answer they go by their addresses. */
async function nameValidators(
  config: EvmCurrencyConfig,
  stakes: Stake[],
  logger: Logger,
): Promise<Stake[]> {
  try {
    const names = await fetchValidatorNames(config)
    return stakes.map(stake => {
      const validatorName = names.get(stake.delegate ?? '')
      return validatorName ? { ...stake, details: { ...stake.details, validatorName } } : stake
    })
  } catch (error) {
    logger('coin-evm/staking', 'names of validators cannot be read', { error })
    return stakes
  }
}

const HOUR = 3_600_000

const fetchValidatorNames = createAsyncCache(
  async (config: EvmCurrencyConfig) => {
    const { items } = await fetchSeiValidators(config)
    return new Map(items.map(({ address, name }) => [address, name]))
  },
  ({ chainId }) => String(chainId),
  { ttl: HOUR },
)

async function fetchDelegated(
  config: EvmCurrencyConfig,
  delegator: string,
  validator: string,
  logger: Logger,
): Promise<{ amount: bigint; denom: string }> {
  const contract = getStakingChain(config).contractAddress()
  const { balance } = await readContract(getNodeApi(config, logger), contract, {
    abi: seiStaking,
    functionName: 'delegation',
    args: [delegator as `0x${string}`, validator],
  })
  return balance
}

function toNativeUnits(amount: bigint, denom: string): bigint {
  return ['', 'usei'].includes(denom.trim().toLowerCase()) ? amount * USEI_SCALE : amount
}

function describeStake(
  config: EvmCurrencyConfig,
  contractAddress: string,
  address: string,
  validator: string,
) {
  const details = { contractAddress, validator }
  return { address, delegate: validator, asset: getCoinAsset(config), actions: [], details }
}

/** In the coin's smallest unit. They only enrich the stakes. */
async function getRewardsByValidator(
  config: EvmCurrencyConfig,
  cosmosAddress: string,
  logger: Logger,
): Promise<Map<string, bigint>> {
  const { rewardsStrategy: strategy } = getStakingChain(config)
  if (strategy.type === 'none') return new Map()
  try {
    const path = strategy.endpoint.replace('{address}', cosmosAddress)
    const rewards = await askLcd(config.cosmosApiUri ?? '', lcdRewards, path)
    return new Map(
      rewards.map(({ validatorAddress, coins }) => {
        const own = coins.filter(({ denom }) => denom === strategy.denom)
        return [
          validatorAddress,
          own.reduce((sum, { amount }) => sum + amount, 0n) * strategy.scale,
        ]
      }),
    )
  } catch (error) {
    const message = 'fetchCosmosRestRewards: REST request or response parsing failed'
    logger('coin-evm/staking', message, { error })
    return new Map()
  }
}

async function fetchCosmosRestUnbondings(
  config: EvmCurrencyConfig,
  delegator: string,
  cosmosAddress: string,
): Promise<Stake[]> {
  const chain: StakingConfig = getStakingChain(config)
  const { unbondingStrategy: strategy, calldataAmountScale = 1n } = chain
  if (strategy.type === 'none') return []
  const path = strategy.endpoint.replace('{address}', cosmosAddress)
  const unbondings = await askWholeLcdList(config.cosmosApiUri ?? '', lcdUnbondings, path)
  const contract = chain.contractAddress({ mode: 'undelegate' })
  return unbondings
    .flat()
    .filter(({ completionDate, amount }) => completionDate.getTime() > Date.now() && amount > 0n)
    .map(({ validatorAddress, creationHeight, completionDate, amount }) => ({
      uid: `${contract}-${validatorAddress}-${delegator}-unbonding-${creationHeight}`,
      ...describeStake(config, contract, delegator, validatorAddress),
      state: 'deactivating',
      stateUpdatedAt: completionDate,
      amount: amount * calldataAmountScale,
    }))
}

export async function fetchSeiValidators(
  { cosmosApiUri = '' }: EvmCurrencyConfig,
  cursor?: string,
): Promise<Page<Validator>> {
  const path = '/cosmos/staking/v1beta1/validators'
  const page = await readLcdValidators(
    await askLcd(cosmosApiUri, lcdValidators, path, {
      status: 'BOND_STATUS_BONDED',
      'pagination.key': cursor,
    }),
  )
  const items = page.items.map(item => ({ ...item, balance: item.balance * USEI_SCALE }))
  return { ...page, items }
}
