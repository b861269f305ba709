import { z } from 'zod'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import type { Page, Stake, Validator } from '#core/model/coin-api.ts'
import type { EvmCurrencyConfig, Logger } from '../../config.ts'
import type { StakingConfig } from '../../intent.ts'
import { getNodeApi } from '../../node/get-node-api.ts'
import { seiStaking } from '../contracts/contract-interfaces.ts'
import { readContract, skipRefusal } from '../contracts/read-contract.ts'
import { getStakingChain } from '../contracts/staking-call.ts'
import { USEI_SCALE } from '../contracts/staking-config.ts'
import { askCosmosApi, findCosmosAddress, integerPart, pagination } from './cosmos-api.ts'
import { getCoinAsset } from './stake-asset.ts'

const delegationsSchema = z.object({
  delegation_responses: z.array(
    z.object({ delegation: z.object({ validator_address: z.string() }) }),
  ),
})

/** The chain's other side knows which validators to ask for, the contract how much they hold. */
export async function fetchSeiStakes(
  config: EvmCurrencyConfig,
  delegator: string,
  logger: Logger,
): Promise<Stake[]> {
  if (!config.cosmosApiUri) return []
  const cosmosAddress = await findCosmosAddress(config, delegator, logger)
  if (!cosmosAddress) return []
  const path = `/cosmos/staking/v1beta1/delegations/${cosmosAddress}`
  const limit = { 'pagination.limit': '1000' }
  const [{ delegation_responses: delegations }, rewards, unbondings] = await Promise.all([
    askCosmosApi(config, delegationsSchema, path, limit),
    getRewardsByValidator(config, cosmosAddress, logger),
    fetchCosmosRestUnbondings(config, delegator, cosmosAddress),
  ])
  const stakes = await mapWithConcurrencyLimit(10, delegations, async ({ delegation }) => {
    const { validator_address: validator } = delegation
    const reading = fetchStakeForValidator(config, delegator, validator, logger)
    const message = 'Failed to fetch stake for validator'
    const stake = await skipRefusal(reading, logger, message, { validator })
    return stake && { ...stake, amountRewarded: rewards.get(validator) }
  })
  const found = [...stakes.filter(stake => stake !== undefined), ...unbondings]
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

async function fetchStakeForValidator(
  config: EvmCurrencyConfig,
  delegator: string,
  validator: string,
  logger: Logger,
): Promise<Stake | undefined> {
  const contract = getStakingChain(config).contractAddress()
  const { balance } = await readContract(getNodeApi(config, logger), contract, {
    abi: seiStaking,
    functionName: 'delegation',
    args: [delegator as `0x${string}`, validator],
  })
  const amount = toNativeUnits(balance.amount, balance.denom)
  if (amount === 0n) return undefined
  return {
    uid: `${contract}-${validator}-${delegator}`,
    ...describeStake(config, contract, delegator, validator),
    state: 'active',
    amount,
  }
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

const rewardsSchema = z.object({
  rewards: z
    .array(
      z.object({
        validator_address: z.string(),
        reward: z.array(z.object({ denom: z.string(), amount: integerPart })).nullish(),
      }),
    )
    .nullish(),
})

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
    const { rewards } = await askCosmosApi(config, rewardsSchema, path)
    return new Map(
      (rewards ?? []).map(({ validator_address: validator, reward }) => {
        const own = (reward ?? []).filter(({ denom }) => denom === strategy.denom)
        return [validator, own.reduce((sum, { amount }) => sum + amount, 0n) * strategy.scale]
      }),
    )
  } catch (error) {
    const message = 'fetchCosmosRestRewards: REST request or response parsing failed'
    logger('coin-evm/staking', message, { error })
    return new Map()
  }
}

const unbondingsSchema = z.object({
  unbonding_responses: z
    .array(
      z.object({
        validator_address: z.string().min(1),
        entries: z.array(
          z.object({
            creation_height: z.coerce.string(),
            completion_time: z.string().transform(text => new Date(text)),
            balance: integerPart,
          }),
        ),
      }),
    )
    .nullish(),
})

async function fetchCosmosRestUnbondings(
  config: EvmCurrencyConfig,
  delegator: string,
  cosmosAddress: string,
): Promise<Stake[]> {
  const chain: StakingConfig = getStakingChain(config)
  const { unbondingStrategy: strategy, calldataAmountScale = 1n } = chain
  if (strategy.type === 'none') return []
  const path = strategy.endpoint.replace('{address}', cosmosAddress)
  const { unbonding_responses: responses } = await askCosmosApi(config, unbondingsSchema, path)
  const contract = chain.contractAddress({ mode: 'undelegate' })
  return (responses ?? []).flatMap(({ validator_address: validator, entries }) =>
    entries
      .filter(entry => entry.completion_time.getTime() > Date.now() && entry.balance > 0n)
      .map(({ creation_height, completion_time, balance }) => ({
        uid: `${contract}-${validator}-${delegator}-unbonding-${creation_height}`,
        ...describeStake(config, contract, delegator, validator),
        state: 'deactivating',
        stateUpdatedAt: completion_time,
        amount: balance * calldataAmountScale,
      })),
  )
}

const validatorsSchema = z.object({
  validators: z.array(
    z.object({
      operator_address: z.string(),
      description: z.object({ moniker: z.string().nullish() }).nullish(),
      commission: z.object({ commission_rates: z.object({ rate: z.string() }) }),
      tokens: integerPart,
    }),
  ),
  pagination,
})

export async function fetchSeiValidators(
  config: EvmCurrencyConfig,
  cursor?: string,
): Promise<Page<Validator>> {
  const page = await askCosmosApi(config, validatorsSchema, '/cosmos/staking/v1beta1/validators', {
    status: 'BOND_STATUS_BONDED',
    'pagination.key': cursor,
  })
  return {
    items: page.validators.map(
      ({ operator_address: address, description, commission, tokens }) => ({
        address,
        name: description?.moniker || address,
        commissionRate: commission.commission_rates.rate,
        balance: tokens * USEI_SCALE,
        apy: 0,
      }),
    ),
    next: page.pagination?.next_key ?? undefined,
  }
}
