import {
  HttpAgent,
  type HttpAgentOptions,
  IC_ROOT_KEY,
  type QueryResponse,
} from '@icp-sdk/core/agent'
import { IDL } from '@icp-sdk/core/candid'
import { hexToBytes } from '@noble/hashes/utils.js'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { type HttpError, isHttpError, isOutage } from '#core/network/network-errors.ts'
import { networkFetch } from '#core/network/network-fetch.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { type IcpCoinConfig, readIcpConfig } from '../config.ts'
import { type CanisterMethod, getIndexStatus, queryBlocks } from './canisters.ts'

/** The caller knows what the method answers. Whether the node is one of the network's, its signature tells. */
export const askCanister = async <Answer>(
  context: CoinApiContext,
  method: CanisterMethod,
  ...values: unknown[]
): Promise<Answer> => (await ask<Answer>(context, method, values)).answer

/** What calls are dated with: the computer's own clock may be wrong. In milliseconds. */
export const readNetworkTime = async (context: CoinApiContext): Promise<number> =>
  (await ask(context, getIndexStatus, [])).time

/** How much of the ledger the index has read, which is a little behind, and when it told. */
export async function readIndexHeight(context: CoinApiContext) {
  type Status = { num_blocks_synced: bigint }
  const { answer, time } = await ask<Status>(context, getIndexStatus, [])
  return { height: Number(answer.num_blocks_synced), time }
}

/** Until when the index knows all that has happened. In milliseconds; 0 when it is hours behind. */
export async function readIndexedTime(context: CoinApiContext): Promise<number> {
  type Blocks = { chain_length: bigint; blocks: { timestamp: { timestamp_nanos: bigint } }[] }
  const { height, time } = await readIndexHeight(context)
  const next = { start: BigInt(height), length: 1n }
  const { chain_length, blocks } = await askCanister<Blocks>(context, queryBlocks, next)
  if (chain_length <= next.start) return time
  return Number((blocks[0]?.timestamp.timestamp_nanos ?? 0n) / 1_000_000n)
}

async function ask<Answer>(context: CoinApiContext, method: CanisterMethod, values: unknown[]) {
  const agent = await getAgent(context)
  const question = { methodName: method.name, arg: encodeArguments(method, values) }
  const response = await agent.query(method.canister, question).catch(throwOwnError)
  if (!isReplied(response)) {
    throw new Error(`${method.name} failed: ${response.reject_message}`)
  }
  // The agent takes no answer that no node has signed.
  const { timestamp = 0n } = response.signatures?.[0] ?? {}
  return {
    answer: decodeAnswer<Answer>(method, response.reply.arg),
    time: Number(BigInt(timestamp) / 1_000_000n),
  }
}

type Replied = Extract<QueryResponse, { reply: object }>
const isReplied = (response: QueryResponse): response is Replied => 'reply' in response

export const encodeArguments = ({ takes }: CanisterMethod, values: unknown[]): Uint8Array =>
  IDL.encode(takes ? [takes] : [], values)

export const decodeArgument = <Value>({ takes }: CanisterMethod, bytes: Uint8Array): Value =>
  IDL.decode(takes ? [takes] : [], bytes)[0] as Value

export const decodeAnswer = <Answer>({ gives }: CanisterMethod, bytes: Uint8Array): Answer =>
  IDL.decode([gives], bytes)[0] as Answer

/** Optional values come as lists. */
export const unwrap = <Value>([value]: [] | [Value]): Value | undefined => value

export const getRootKey = ({ rootKey }: IcpCoinConfig): Uint8Array =>
  hexToBytes(rootKey || IC_ROOT_KEY)

/** One that is down, or cannot keep up, refuses nothing. */
export const isRefusal = (error: unknown): error is HttpError & { status: number } =>
  isHttpError(error) && !isOutage(error)

const agents = new Map<string, HttpAgent>()

/** Knows the keys of the nodes, and how far the computer's clock is from the network's. */
export async function getAgent(context: CoinApiContext): Promise<HttpAgent> {
  const config = await readIcpConfig(context)
  const network = `${config.node} ${config.rootKey}`
  const agent = agents.get(network) ?? createAgent(config)
  agents.set(network, agent)
  return agent
}

function createAgent(config: IcpCoinConfig): HttpAgent {
  const node = serviceUrl(config.node, '').replace(/\/$/, '')
  return HttpAgent.createSync({
    host: node,
    rootKey: getRootKey(config),
    subnetNodeKeyExpirableStore: keepNodeKeys(),
    async fetch(input, init) {
      // The agent forgets the path of its host.
      const { pathname } = new URL(input instanceof Request ? input.url : input)
      try {
        return await networkFetch(node + pathname, init)
      } catch (error) {
        // It reads in a refusal whether the clock is wrong.
        if (!isRefusal(error)) throw error
        return new Response(error.message, { status: error.status })
      }
    },
  })
}

/** Milliseconds. */
const KEYS_LIFETIME = 5 * 60 * 1000

type NodeKeys = Map<string, Uint8Array>
type KeyStore = NonNullable<HttpAgentOptions['subnetNodeKeyExpirableStore']>

/** The agent's own store would be on the disk. */
function keepNodeKeys(): KeyStore {
  const entries = new Map<string, { keys: NodeKeys; until: number }>()
  return {
    expirationTime: KEYS_LIFETIME,
    async get(canister) {
      const entry = entries.get(canister)
      return entry && entry.until > Date.now() ? entry.keys : undefined
    },
    async set(canister, keys) {
      entries.set(canister, { keys, until: Date.now() + KEYS_LIFETIME })
    },
    async delete(canister) {
      entries.delete(canister)
    },
  }
}

/** The agent hides what went wrong with the request: screens must know a lost network. */
function throwOwnError(error: unknown): never {
  // The user may have set the clock meanwhile.
  agents.clear()
  const { cause } = error as { cause?: { code?: { error?: unknown } } }
  throw cause?.code?.error ?? error
}
