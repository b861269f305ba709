import { z } from 'zod'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getEnv } from '#core/env/env.ts'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import { plainNumber } from '#core/network/answer-fields.ts'
import { type NetworkRequest, network } from '#core/network/network.ts'
import { UnexpectedHttpAnswer } from '#core/network/network-errors.ts'
import { readRecords } from '#core/network/read-records.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import type { CardanoDelegation, CardanoProtocolParams } from '../account.ts'
import type { CardanoConfig } from '../config.ts'

type Network = Pick<CardanoConfig, 'testnet'>

/** Amounts are whole numbers; long ones come as text. */
type Amount = string | number
type StakeCredential = { type: number; key: string }

export type IndexedToken = { policyId: string; assetName: string; value: Amount }
export type IndexedOutput = {
  /** In hexadecimal. */
  address: string
  /** The hash of the key that spends it. */
  paymentKey: string
  value: Amount
  tokens?: IndexedToken[] | null
}
export type IndexedInput = IndexedOutput & { txId: string; index: number }

/** The names of block and time are our own: nobody has told what the indexer calls them. */
export type IndexedTransaction = {
  hash: string
  blockHeight: number
  blockHash: string
  timestamp: string | number
  inputs: IndexedInput[]
  outputs: IndexedOutput[]
  metadata?: { data?: { label: string; value: string }[] } | null
  certificate?: Partial<{
    stakeRegistrations: { stakeCredential: StakeCredential }[] | null
    stakeDeRegistrations: { stakeCredential: StakeCredential }[] | null
    /** With their deposit, as they are written today. */
    stakeRegsConway: { stakeHex: string; deposit: Amount }[] | null
    stakeDeRegsConway: { stakeHex: string; deposit: Amount }[] | null
  }> | null
  withdrawals?: { stakeCredential: StakeCredential; amount: Amount }[] | null
}

export type CardanoPool = {
  /** In hexadecimal. */
  poolId: string
  name?: string
  ticker?: string
  website?: string
  /** Lovelace, like the cost and the pledge. */
  liveStake: Amount
  /** In percent. */
  margin: Amount
  cost: Amount
  pledge: Amount
  retiredEpoch?: number
}

type Request = Partial<NetworkRequest>

async function ask<T>(config: Network, path: string, request?: Request): Promise<T> {
  return (await send<T>(config, path, request)).data
}

function send<T>({ testnet }: Network, path: string, request: Request = {}) {
  const address = getEnv(testnet ? 'CARDANO_TESTNET_API_ENDPOINT' : 'CARDANO_API_ENDPOINT')
  return network<T>({ ...request, url: serviceUrl(address, path), exactNumbers: true })
}

type TransactionsPage = { transactions: IndexedTransaction[]; blockHeight: number; limit?: Amount }
type Transactions = Pick<TransactionsPage, 'transactions' | 'blockHeight'> & {
  /** The service's, in milliseconds: the clock of the user's computer may be wrong. */
  time: number
}

/** All that have one of the keys, and the chain's height. Without keys, only the height. */
export async function getTransactions(
  config: Network,
  paymentKeys: string[],
  blockHeight = 0,
): Promise<Transactions> {
  let latest = 0
  let time = 0
  const transactions = await readAllPages(async (pageNo = '1') => {
    const { data: page, headers } = await send<TransactionsPage>(config, '/v1/transaction', {
      method: 'POST',
      data: { paymentKeys, pageNo: Number(pageNo), blockHeight },
      isQuestion: true,
    })
    latest = Math.max(latest, page.blockHeight)
    time = Date.parse(headers.get('date') ?? '') || Date.now()
    const limit = Number(page.limit)
    const isLast = !(limit > 0) || page.transactions.length < limit
    return { items: page.transactions, next: isLast ? undefined : String(Number(pageNo) + 1) }
  })
  return { transactions, blockHeight: latest, time }
}

type DelegationAnswer = {
  delegation?: {
    status: boolean
    deposit?: Amount
    poolInfo?: { poolId: string; ticker?: string; name?: string } | null
    dRepInfo?: { hex?: string | null } | null
    rewardsAvailable?: Amount | null
  } | null
}

/** Nothing for a key that was never registered. */
export async function getDelegationInfo(
  config: Network,
  stakeKey: string,
): Promise<CardanoDelegation | undefined> {
  const { delegation } = await ask<DelegationAnswer>(config, '/v1/delegation', {
    params: { stakeKey },
  })
  if (!delegation) return undefined
  const { status, deposit = 0, poolInfo, dRepInfo, rewardsAvailable } = delegation
  return {
    status,
    deposit: String(deposit),
    ...(poolInfo?.poolId && { poolId: poolInfo.poolId }),
    ...(poolInfo?.ticker && { ticker: poolInfo.ticker }),
    ...(poolInfo?.name && { name: poolInfo.name }),
    hasVote: !!dRepInfo,
    ...(dRepInfo?.hex && { dRepHex: dRepInfo.hex }),
    rewards: new BigNumber(rewardsAvailable ?? 0),
  }
}

export const getNetworkInfo = (config: Network) =>
  ask<{ protocolParams: CardanoProtocolParams }>(config, '/v1/network/info')

export async function submitTransaction({
  transaction,
  config,
}: {
  transaction: string
  config: Network
}): Promise<unknown> {
  const request = { method: 'POST', data: { transaction } }
  const answer = await ask<{ transaction?: unknown }>(config, '/v1/transaction/submit', request)
  if (!answer.transaction) throw new UnexpectedHttpAnswer('The service has not taken it')
  return answer.transaction
}

/** What no list of pools can do without. */
const poolFigures = z.object({
  poolId: z.string().min(1),
  liveStake: plainNumber,
  margin: plainNumber,
})

/** A page that lacks the odd ones need not be the last. */
export async function getPools(
  config: Network,
  search: string,
  pageNo: number,
  limit: number,
): Promise<{ pools: CardanoPool[]; isLast: boolean }> {
  const params = { search, pageNo, limit }
  const { pools } = await ask<{ pools: CardanoPool[] }>(config, '/v1/pool/list', { params })
  const readable = await readRecords('cardano validators', pools, pool => {
    poolFigures.parse(pool)
    return [pool]
  })
  return { pools: readable, isLast: pools.length < limit }
}

/** Smallest first. */
export async function getPoolDetails(config: Network, poolIds: string[]) {
  const answer = await ask<{ pools: CardanoPool[] }>(config, '/v1/pool/detail', {
    params: { poolIds },
  })
  const stakeOf = ({ liveStake }: CardanoPool) => new BigNumber(liveStake)
  const pools = answer.pools.toSorted((a, b) => stakeOf(a).comparedTo(stakeOf(b)) ?? 0)
  return { ...answer, pools }
}
