import { createAsyncCache } from '#core/async/async-cache.ts'
import { getEnv } from '#core/env/env.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import type { Page, Validator } from '#core/model/coin-api.ts'
import { network } from '#core/network/network.ts'
import { isHttpError } from '#core/network/network-errors.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { askNode } from '../node/ask-node.ts'
import { getSolanaCluster, type SolanaCluster } from '../node/clusters.ts'
import { orderTalisoValidatorsFirst } from './maker-validators.ts'

export type SolanaValidatorInfo = {
  /** By which the chain knows it. */
  voteAccount: string
  /** Lamports. */
  activeStake: number
  /** Percent of the rewards that it keeps. */
  commission: number
  totalScore: number
  name?: string
  avatarUrl?: string
  wwwUrl?: string
  /** 0.07 is 7 % a year. */
  apy?: number
}

export const loadSolanaValidators = createAsyncCache(
  async (currencyId: string): Promise<SolanaValidatorInfo[]> => {
    const cluster = getSolanaCluster(currencyId)
    if (cluster === 'devnet') return listVoteAccounts(currencyId)
    const [validators, yields] = await Promise.all([
      fetchDirectory(getDirectoryUrl(cluster)),
      fetchValidatorApyMap(cluster),
    ])
    // The directory has refused: the next who asks may hear more.
    if (validators.length === 0) loadSolanaValidators.clear(currencyId)
    const all = withYields(validators, yields)
    return cluster === 'testnet'
      ? all
      : orderTalisoValidatorsFirst(dropFullCommissionValidators(all))
  },
  currencyId => currencyId,
  { ttl: 15 * 60 * 1000 },
)

/** The validators as the chain's API lists them, in one page. */
export async function toGenericValidators(validatorsUrl?: string): Promise<Page<Validator>> {
  if (!validatorsUrl) return { items: [] }
  const [validators, yields] = await Promise.all([
    fetchDirectory(validatorsUrl),
    fetchValidatorApyMap('mainnet-beta'),
  ])
  return { items: withYields(validators, yields).map(toGenericValidator) }
}

function toGenericValidator(validator: SolanaValidatorInfo): Validator {
  const { voteAccount, name = voteAccount, wwwUrl, avatarUrl, apy } = validator
  return {
    id: voteAccount,
    address: voteAccount,
    name,
    ...(wwwUrl && { url: wwwUrl }),
    ...(avatarUrl && { logo: avatarUrl }),
    balance: BigInt(Math.trunc(validator.activeStake)),
    commissionRate: String(validator.commission),
    ...(apy !== undefined && { apy }),
  }
}

/** They would keep everything. */
export const dropFullCommissionValidators = (validators: SolanaValidatorInfo[]) =>
  validators.filter(({ commission }) => commission < 100)

type VoteAccount = { votePubkey: string; activatedStake: number; commission: number }

async function listVoteAccounts(currencyId: string): Promise<SolanaValidatorInfo[]> {
  const context = createCoinApiContext(currencyId)
  const { current } = await askNode<{ current: VoteAccount[] }>(context, 'getVoteAccounts')
  return current.map(({ votePubkey, activatedStake, commission }) => ({
    voteAccount: votePubkey,
    activeStake: activatedStake,
    commission,
    totalScore: 0,
  }))
}

const getDirectoryUrl = (cluster: SolanaCluster): string =>
  cluster === 'testnet'
    ? serviceUrl(
        getEnv('SOLANA_TESTNET_VALIDATORS_APP_BASE_URL'),
        '/testnet.json?order=score&limit=1000',
      )
    : serviceUrl(getEnv('SOLANA_VALIDATORS_APP_BASE_URL'), '')

type DirectoryEntry = {
  vote_account: string
  active_stake: number
  commission: number
  total_score: number
  delinquent?: boolean
  name?: string | null
  avatar_url?: string | null
  www_url?: string | null
}

/** Empty when the directory refuses: the maker's validators can be staked with all the same. */
async function fetchDirectory(url: string): Promise<SolanaValidatorInfo[]> {
  const { data } = await network<unknown>({ url }).catch(error => {
    if (isHttpError(error) && error.status) return { data: [] }
    throw error
  })
  if (!Array.isArray(data)) return []
  return data.filter(isUsable).map(entry => ({
    voteAccount: entry.vote_account,
    activeStake: entry.active_stake,
    commission: entry.commission,
    totalScore: entry.total_score,
    ...(entry.name && { name: entry.name }),
    ...(entry.avatar_url && { avatarUrl: entry.avatar_url }),
    ...(entry.www_url && { wwwUrl: entry.www_url }),
  }))
}

function isUsable(entry: Partial<DirectoryEntry> | null): entry is DirectoryEntry {
  if (!entry) return false
  const figures = [entry.active_stake, entry.commission, entry.total_score]
  return (
    typeof entry.vote_account === 'string' &&
    entry.delinquent !== true &&
    figures.every(figure => typeof figure === 'number')
  )
}

const withYields = (validators: SolanaValidatorInfo[], yields: Map<string, number>) =>
  validators.map(validator => {
    const apy = yields.get(validator.voteAccount)
    return apy === undefined ? validator : { ...validator, apy }
  })

/** By vote account. The list is good without them. */
export async function fetchValidatorApyMap(cluster: SolanaCluster): Promise<Map<string, number>> {
  if (cluster !== 'mainnet-beta') return new Map()
  try {
    const url = serviceUrl(getEnv('SOLANA_VALIDATORS_SUMMARY_BASE_URL'), '')
    const { data } = await network<unknown>({ url })
    const entries = Array.isArray(data) ? data : []
    return new Map(
      entries.flatMap(entry => {
        const { address, delegator_apy: apy } = entry ?? {}
        return typeof address === 'string' && typeof apy === 'number' ? [[address, apy]] : []
      }),
    )
  } catch (error) {
    console.warn('Failed to fetch Figment APY', error)
    return new Map()
  }
}
