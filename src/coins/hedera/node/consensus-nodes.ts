import { concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { z } from 'zod'
import { createAsyncCache } from '#core/async/async-cache.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { network } from '#core/network/network.ts'
import {
  isHttpError,
  isOutage,
  NetworkDown,
  UnexpectedHttpAnswer,
} from '#core/network/network-errors.ts'
import { readRecords } from '#core/network/read-records.ts'
import type { HederaConfig } from '../config.ts'
import { readMirrorList, wholeNumber } from './mirror-node.ts'

const nodeRecord = z.object({
  node_id: z.number(),
  node_account_id: z.string(),
  description: z.string().nullish(),
  /** For requests over plain HTTP. Few nodes name one. */
  grpc_proxy_endpoint: z
    .object({ domain_name: z.string(), port: z.number() })
    .nullish()
    .catch(null),
  max_stake: wholeNumber.nullish(),
  stake_rewarded: wholeNumber.nullish(),
  /** In tinybars a day for each coin that is staked. */
  reward_rate_start: wholeNumber.nullish(),
})
export type NodeRecord = z.infer<typeof nodeRecord>

export const fetchNodes = createAsyncCache(
  async () =>
    readRecords(
      'hedera nodes',
      await readMirrorList('nodes', 'network/nodes', { limit: 25 }),
      record => [nodeRecord.parse(record)],
    ),
  () => 'nodes',
)

/** Where each node takes transactions, by its account. */
async function listAddresses(context: CoinApiContext): Promise<Map<string, string>> {
  const { nodeUrl, nodeAddresses }: HederaConfig = await context.config()
  const addresses = (await fetchNodes()).map(
    ({ node_account_id: account, grpc_proxy_endpoint }) => {
      const { domain_name, port } = grpc_proxy_endpoint ?? {}
      const named = domain_name ? `https://${domain_name}:${port}` : nodeAddresses[account]
      return [account, nodeUrl || named] as const
    },
  )
  return new Map(addresses.filter((entry): entry is [string, string] => !!entry[1]))
}

const headers = { 'Content-Type': 'application/grpc-web+proto', 'X-Grpc-Web': '1' }
const MOST_TRIES = 4

/**
 * The account of a node that answers: a transaction names the only one that takes it, and to find that
 * one silent once the device has signed is too late.
 */
export const chooseNode = createAsyncCache(
  async (context: CoinApiContext): Promise<string> => {
    const nodes = [...(await listAddresses(context))]
    const first = Math.floor(Math.random() * nodes.length)
    const inTurn = [...nodes.slice(first), ...nodes.slice(0, first)]
    for (const [account, address] of inTurn.slice(0, MOST_TRIES)) {
      if (await isThere(address)) return account
    }
    throw new NetworkDown('No node of the network can be reached')
  },
  ({ currencyId }) => currencyId,
  { ttl: 60_000 },
)

/** What it answers to an empty question does not matter. */
async function isThere(address: string): Promise<boolean> {
  try {
    const url = `${address}/proto.CryptoService/getTransactionReceipts`
    await network({ method: 'POST', url, headers, asBytes: true, timeout: 5000 })
    return true
  } catch (error) {
    return isHttpError(error) && !isOutage(error)
  }
}

/** A flag, and the length of what follows. */
const HEADER_LENGTH = 5

/** Such as `CryptoService/cryptoTransfer`, by gRPC over HTTP. */
export async function askNode(
  context: CoinApiContext,
  account: string,
  method: string,
  message: Uint8Array,
  timeout = 30_000,
): Promise<Uint8Array> {
  const address = (await listAddresses(context)).get(account)
  if (!address) throw new Error(`Node ${account} cannot be reached`)
  const header = hexToBytes(message.length.toString(16).padStart(2 * HEADER_LENGTH, '0'))
  const { data, status } = await network<Uint8Array>({
    method: 'POST',
    url: `${address}/proto.${method}`,
    headers,
    data: concatBytes(header, message),
    asBytes: true,
    timeout,
  })
  const isMessage = data.length >= HEADER_LENGTH && data[0] === 0
  const length = isMessage ? new DataView(data.buffer, data.byteOffset).getUint32(1) : 0
  const answer = data.slice(HEADER_LENGTH, HEADER_LENGTH + length)
  if (!isMessage || answer.length < length) {
    throw new UnexpectedHttpAnswer('The node has sent no answer', { status })
  }
  return answer
}
