import { z } from 'zod'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import { shareReads } from '#core/generic-bridge/reading/share-reads.ts'
import type { BlockInfo, CoinApiContext } from '#core/model/coin-api.ts'
import { network } from '#core/network/network.ts'
import { readRecords } from '#core/network/read-records.ts'
import { requireChain } from '#core/network/right-chain.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import type { TezosConfig } from '../config.ts'

type Params = Record<string, string | number | undefined>

export async function askIndexer<Schema extends z.ZodType>(
  context: CoinApiContext,
  schema: Schema,
  path: string,
  params: Params = {},
): Promise<z.infer<Schema>> {
  const { indexer }: TezosConfig = await context.config()
  return schema.parse((await network({ url: serviceUrl(indexer, path), params })).data)
}

/** The indexer writes odd ones now and then: each is read by itself. */
const records = z.array(z.unknown())

const amount = z.number().transform(BigInt)
/** `coerce` alone would make 1970 of null. */
const time = z.string().pipe(z.coerce.date())
export const party = z.object({ address: z.string(), alias: z.string().nullish() })

const block = z.object({ level: z.number(), hash: z.string(), timestamp: time })
const toBlock = ({ level, hash, timestamp }: z.infer<typeof block>): BlockInfo => ({
  height: level,
  hash,
  time: timestamp,
})

const head = block.extend({ chain: z.string().optional() })

export async function getLatestBlock(context: CoinApiContext): Promise<BlockInfo> {
  const latest = await askIndexer(context, head, '/v1/head')
  requireChain('Tezos (mainnet)', latest.chain && `Tezos (${latest.chain})`)
  return toBlock(latest)
}

export async function getBlockInfo(context: CoinApiContext, height: number): Promise<BlockInfo> {
  if (!Number.isSafeInteger(height) || height <= 0) {
    throw new Error(`getBlockInfo: height must be a positive integer, got ${height}`)
  }
  const ask = async (level: number) =>
    toBlock(await askIndexer(context, block, `/v1/blocks/${level}`))
  const [info, { time: _time, ...parent }] = await Promise.all([ask(height), ask(height - 1)])
  return { ...info, parent }
}

const account = z.looseObject({
  balance: amount,
  stakedBalance: amount.default(0n),
  unstakedBalance: amount.default(0n),
  delegate: party.nullish(),
  revealed: z.boolean().default(false),
})
export type TezosAccount = z.infer<typeof account>

/** Nothing for an address that nobody has used. Bakers are accounts, too. */
export const findAccount = shareReads(async (context, address) => {
  const found = await askIndexer(
    context,
    z.looseObject({ type: z.string() }),
    `/v1/accounts/${address}`,
  )
  return found.type === 'empty' ? undefined : account.parse(found)
})

const unstakeRequest = z.object({
  id: z.number(),
  status: z.string(),
  actualAmount: amount,
  firstTime: z.string(),
  unlockTime: z.string().nullish(),
  baker: party.nullish(),
})
export type UnstakeRequest = z.infer<typeof unstakeRequest>

export const listUnstakeRequests = shareReads(async (context, staker) => {
  const found = await askIndexer(context, records, '/v1/staking/unstake_requests', {
    staker,
    'status.ne': 'finalized',
    limit: LARGEST_PAGE,
  })
  return readRecords('tezos', found, record => [unstakeRequest.parse(record)])
})

/** As many as the indexer gives at once. */
export const LARGEST_PAGE = 1000

export const baker = z.object({
  address: z.string(),
  alias: z.string().nullish(),
  stakedBalance: amount.default(0n),
  externalStakedBalance: amount.default(0n),
  limitOfStakingOverBaking: z.number().nullish(),
  edgeOfBakingOverStaking: z.number().nullish(),
})

export const listBakers = (context: CoinApiContext, offset: number) =>
  askIndexer(context, records, '/v1/delegates', {
    active: 'true',
    limit: LARGEST_PAGE,
    offset,
  })

const metadata = z.looseObject({
  name: z.string().optional().catch(undefined),
  symbol: z.string().optional().catch(undefined),
  decimals: z.coerce.string().optional().catch(undefined),
})
const token = z.object({
  contract: party,
  tokenId: z.string().nullish(),
  standard: z.string(),
  metadata: metadata.nullish().catch(null),
})
export type IndexedToken = z.infer<typeof token>

const units = z.string().regex(/^\d+$/).transform(BigInt)
/** Without an amount that can be read, the account's known one stays. */
const tokenBalance = z.object({ id: z.number(), balance: units.nullable().catch(null), token })

export const listTokenBalances = (context: CoinApiContext, address: string) =>
  readAllPages(async lastId => {
    const items = await askIndexer(context, z.array(tokenBalance), '/v1/tokens/balances', {
      account: address,
      'balance.ne': 0,
      limit: LARGEST_PAGE,
      'sort.asc': 'id',
      'offset.cr': lastId,
    })
    return { items, next: items.length === LARGEST_PAGE ? `${items.at(-1)?.id}` : undefined }
  })

export async function findToken(
  context: CoinApiContext,
  contract: string,
  tokenId: string,
): Promise<IndexedToken | undefined> {
  const [found] = await askIndexer(context, z.array(token), '/v1/tokens', { contract, tokenId })
  return found
}

export const transfer = z.object({
  id: z.number(),
  level: z.number(),
  timestamp: time,
  token,
  from: party.nullish(),
  to: party.nullish(),
  amount: units,
  transactionId: z.number().nullish(),
})
export type TokenTransfer = z.infer<typeof transfer>

export const listTransfers = (
  context: CoinApiContext,
  address: string,
  { firstLevel, lastId, limit }: { firstLevel: number; lastId?: string; limit: number },
) =>
  askIndexer(context, records, '/v1/tokens/transfers', {
    'anyof.from.to': address,
    'level.ge': firstLevel,
    'sort.desc': 'id',
    'offset.cr': lastId,
    limit,
  })

/** By the numbers that the indexer gives them. */
export async function findHashes(context: CoinApiContext, ids: number[]) {
  if (ids.length === 0) return new Map<number, string>()
  const found = await askIndexer(context, records, '/v1/operations/transactions', {
    'id.in': ids.join(),
    select: 'id,hash',
    limit: ids.length,
  })
  const place = z.object({ id: z.number(), hash: z.string() })
  const places = await readRecords('tezos', found, record => [place.parse(record)])
  return new Map(places.map(({ id, hash }) => [id, hash]))
}

export const activity = z.object({
  type: z.string(),
  id: z.number(),
  level: z.number(),
  timestamp: time,
  hash: z.string(),
  status: z.string(),
  counter: z.number().nullish(),
  sender: party,
  /** Of what a contract has done: who called it. */
  initiator: party.nullish(),
  target: party.nullish(),
  newDelegate: party.nullish(),
  baker: party.nullish(),
  action: z.string().nullish(),
  originatedContract: party.nullish(),
  contractBalance: amount.nullish(),
  amount: amount.nullish(),
  bakerFee: amount.nullish(),
  storageFee: amount.nullish(),
  allocationFee: amount.nullish(),
})
export type Activity = z.infer<typeof activity>

/** Newest first. */
export const listActivity = (
  context: CoinApiContext,
  address: string,
  { lastId, limit }: { lastId?: string; limit: number },
) =>
  askIndexer(context, records, '/v1/accounts/activity', {
    addresses: address,
    // What contracts do for the account costs it something, too.
    roles: 'sender,target,initiator',
    types: 'transaction,origination,delegation,staking,reveal',
    limit,
    lastId,
  })

/** Without votes, and what bakers do for the block itself. */
const blockActivity = z.object({
  transactions: z.array(activity).nullish(),
  originations: z.array(activity).nullish(),
  delegations: z.array(activity).nullish(),
  staking: z.array(activity).nullish(),
  reveals: z.array(activity).nullish(),
})

export async function listBlockActivity(
  context: CoinApiContext,
  height: number,
): Promise<Activity[]> {
  const params = { operations: 'true' }
  const found = await askIndexer(context, blockActivity, `/v1/blocks/${height}`, params)
  const parts = Object.values(found).flatMap(list => list ?? [])
  return parts.toSorted((one, other) => one.id - other.id)
}

export const hasOperation = async (context: CoinApiContext, hash: string): Promise<boolean> =>
  (await askIndexer(context, records, `/v1/operations/${hash}`)).length > 0
