import { createAsyncCache, shareCalls } from '#core/async/async-cache.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { askJsonRpc } from '#core/network/json-rpc.ts'
import { checkChain } from '#core/network/right-chain.ts'
import {
  findClusterByGenesis,
  getSolanaCluster,
  getSolanaRpcUrl,
  readSolanaConfig,
} from './clusters.ts'

/** Young enough to hold what the user has just done, and hardly ever taken back. */
export const COMMITMENT = { commitment: 'confirmed' } as const

export async function askNode<Result>(
  context: CoinApiContext,
  method: string,
  ...params: unknown[]
): Promise<Result> {
  const url = getSolanaRpcUrl(await readSolanaConfig(context), context.currencyId)
  await checkChain({
    address: url,
    expected: `Solana (${getSolanaCluster(context.currencyId)})`,
    async askNode() {
      // Nothing for a network of somebody's own.
      const genesis = await askJsonRpc<string>(url, 'getGenesisHash', [], { isQuestion: true })
      const cluster = findClusterByGenesis(genesis)
      return cluster && `Solana (${cluster})`
    },
  })
  return askJsonRpc(url, method, params, { isQuestion: method !== 'sendTransaction' })
}

type WithSlot<Value> = { context: { slot: number }; value: Value }

export type Blockhash = {
  blockhash: string
  /** The account's height counts slots, and so does this; blocks are some millions fewer. */
  slot: number
  lastValidBlockHeight: number
}

export async function getLatestBlockhash(context: CoinApiContext): Promise<Blockhash> {
  const answer = await askNode<WithSlot<Omit<Blockhash, 'slot'>>>(
    context,
    'getLatestBlockhash',
    COMMITMENT,
  )
  return { ...answer.value, slot: answer.context.slot }
}

const CLOCK = 'SysvarC1ock11111111111111111111111111111111'

/** The newest slot, and its time in seconds: of a chain that stands still, neither moves. */
export async function getClock(
  context: CoinApiContext,
): Promise<{ slot: number; unixTimestamp: number }> {
  const clock = readParsed<{ slot: number; unixTimestamp: number }>(
    await getAccount(context, CLOCK),
    'clock',
  )
  if (!clock) throw new Error('The Solana node does not tell the time')
  return clock
}

/** Lamports. */
export async function getBalance(context: CoinApiContext, address: string): Promise<bigint> {
  const { value } = await askNode<WithSlot<number>>(context, 'getBalance', address, COMMITMENT)
  return exactNumber.parse(value)
}

/** What an account of this size must hold to stay on the chain. */
export const getRent = createAsyncCache(
  async (context: CoinApiContext, size: number) =>
    exactNumber.parse(await askNode(context, 'getMinimumBalanceForRentExemption', size)),
  ({ currencyId }, size) => `${currencyId} ${size}`,
)

export const getEpoch = shareCalls(
  async (context: CoinApiContext): Promise<number> =>
    (await askNode<{ epoch: number }>(context, 'getEpochInfo', COMMITMENT)).epoch,
  ({ currencyId }) => currencyId,
)

/** Undefined when the node cannot price the message, as after its blockhash has expired. */
export async function getFeeForMessage(
  context: CoinApiContext,
  message: string,
): Promise<bigint | undefined> {
  const { value } = await askNode<WithSlot<unknown>>(
    context,
    'getFeeForMessage',
    message,
    COMMITMENT,
  )
  return typeof value === 'number' ? BigInt(value) : undefined
}

export async function getStakeMinimumDelegation(context: CoinApiContext): Promise<bigint> {
  const { value } = await askNode<WithSlot<number>>(
    context,
    'getStakeMinimumDelegation',
    COMMITMENT,
  )
  return BigInt(value)
}

export type ParsedAccount = {
  lamports: number
  /** The program that it belongs to. */
  owner: string
  executable?: boolean
  /** A list where the node does not know the program's format. */
  data: { program: string; parsed: { type: string; info: unknown } } | unknown[]
}
export type OwnedAccount = { pubkey: string; account: ParsedAccount }

const PARSED = { ...COMMITMENT, encoding: 'jsonParsed' }

/** Undefined where the chain has nothing. */
export async function getAccount(
  context: CoinApiContext,
  address: string,
): Promise<ParsedAccount | undefined> {
  const answer = await askNode<WithSlot<ParsedAccount | null>>(
    context,
    'getAccountInfo',
    address,
    PARSED,
  )
  return answer.value ?? undefined
}

/** Also before the chain is sure of it. */
export async function hasTransaction(context: CoinApiContext, signature: string): Promise<boolean> {
  const options = { searchTransactionHistory: true }
  const { value } = await askNode<WithSlot<unknown[]>>(
    context,
    'getSignatureStatuses',
    [signature],
    options,
  )
  return !!value[0]
}

export const findTransaction = (context: CoinApiContext, signature: string) =>
  askNode<{ meta?: unknown } | null>(context, 'getTransaction', signature, {
    ...PARSED,
    maxSupportedTransactionVersion: 1,
  })

export async function getTokenAccountsByOwner(
  context: CoinApiContext,
  owner: string,
  programId: string,
): Promise<OwnedAccount[]> {
  const answer = await askNode<WithSlot<OwnedAccount[]>>(
    context,
    'getTokenAccountsByOwner',
    owner,
    { programId },
    PARSED,
  )
  return answer.value
}

/** Accounts of a program that hold an address at a place of their data. */
export function getProgramAccounts(
  context: CoinApiContext,
  program: string,
  { offset, address }: { offset: number; address: string },
): Promise<OwnedAccount[]> {
  const filters = [{ memcmp: { offset, bytes: address } }]
  return askNode(context, 'getProgramAccounts', program, { ...PARSED, filters })
}

/** The node's reading of an account's data, if the account is of this kind. */
export function readParsed<Info>(
  account: ParsedAccount | undefined,
  type: string,
): (Info & { program: string }) | undefined {
  if (!account || Array.isArray(account.data) || account.data.parsed?.type !== type) {
    return undefined
  }
  const { program, parsed } = account.data
  return { ...(parsed.info as Info), program }
}
