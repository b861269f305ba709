import { z } from 'zod'
import { createAsyncCache } from '#core/async/async-cache.ts'
import type { BlockInfo } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { network } from '#core/network/network.ts'
import { findOnService } from '#core/network/network-errors.ts'
import type { Params } from '#core/network/request-format.ts'
import { requireChain } from '#core/network/right-chain.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { genesisBlocks, readConfig } from '../config.ts'
import type { AccountTokenEntry, TokenModuleState } from './tokens.ts'

// The proxy stands between wallets and the chain's nodes. Amounts come as decimal texts.

const TIMEOUT = 30_000

type Body = { data: unknown }

export async function askProxy<Answer>(
  currencyId: string,
  path: string,
  params: Params = {},
  body?: Body,
): Promise<Answer> {
  const { data } = await network<Answer>({
    url: serviceUrl(readConfig(currencyId).proxyUrl, path),
    params,
    timeout: TIMEOUT,
    exactNumbers: true,
    ...(body && { method: 'PUT', data: body.data }),
  })
  return data
}

type KeyAccount = { address: string; is_simple_account?: boolean }

/** The accounts for which the key is enough: others also want the keys of somebody else. */
export async function fetchAccountsOfKey(currencyId: string, publicKey: string): Promise<string[]> {
  const path = `/v0/keyAccounts/${publicKey}`
  const accounts = await askProxy<KeyAccount[]>(currencyId, path, { onlySimple: 'y' })
  return accounts.filter(({ is_simple_account }) => is_simple_account).map(({ address }) => address)
}

/** As users know it. */
function nameNetwork(genesisBlock: string): string {
  const known = Object.entries(genesisBlocks).find(([, block]) => block === genesisBlock)
  return `Concordium (${known?.[0] ?? genesisBlock})`
}

export async function fetchLastBlock(currencyId: string): Promise<BlockInfo> {
  type Consensus = {
    genesisBlock?: string
    lastFinalizedBlock: string
    lastFinalizedBlockHeight: number
    lastFinalizedTime: string
  }
  const { genesisBlock, lastFinalizedBlock, lastFinalizedBlockHeight, lastFinalizedTime } =
    await askProxy<Consensus>(currencyId, '/v0/consensusInfo')
  const expected = nameNetwork(genesisBlocks[readConfig(currencyId).networkType])
  requireChain(expected, genesisBlock && nameNetwork(genesisBlock))
  return {
    height: Number(lastFinalizedBlockHeight),
    hash: lastFinalizedBlock,
    time: new Date(lastFinalizedTime),
  }
}

export type AccountBalance = {
  accountAmount: string
  /** Without what is staked or locked. */
  accountAtDisposal?: string
  accountTokens?: AccountTokenEntry[]
}

/** Nothing for an address without an account. */
export async function fetchBalance(
  currencyId: string,
  address: string,
): Promise<AccountBalance | undefined> {
  const answer = await findOnService(askProxy(currencyId, `/v2/accBalance/${address}`))
  return balanceAnswer.parse(answer).finalizedBalance as AccountBalance | undefined
}

/** What says something else tells no balance, and the account would read 0. */
const balanceAnswer = z
  .union([
    z.object({ finalizedBalance: z.looseObject({}) }),
    z.strictObject({ finalizedBalance: z.undefined() }).partial(),
  ])
  .default({})

/** Screens need it at every key. */
export const fetchRecentBalance = createAsyncCache(fetchBalance, undefined, { ttl: 30_000 })

/** It also counts what still waits for a block. */
export async function fetchNonce(currencyId: string, address: string): Promise<bigint> {
  const answer = await askProxy(currencyId, `/v0/accNonce/${address}`)
  return z.object({ nonce: exactNumber }).parse(answer).nonce
}

type TokenInfo = {
  tokenId: string
  tokenState: { decimals: number; moduleState: TokenModuleState }
}

export const fetchToken = createAsyncCache(
  (currencyId: string, tokenId: string): Promise<TokenInfo | undefined> =>
    findOnService(
      askProxy<TokenInfo>(currencyId, `/v0/plt/tokenInfo/${encodeURIComponent(tokenId)}`),
    ),
  undefined,
  { ttl: 30_000 },
)

/** Whether a block has the transaction, or it waits for one. */
export async function isKnown(currencyId: string, hash: string): Promise<boolean> {
  const answer = await askProxy(currencyId, `/v0/submissionStatus/${hash}`)
  return z.object({ status: z.string() }).parse(answer).status !== 'absent'
}
