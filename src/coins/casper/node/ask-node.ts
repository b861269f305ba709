import { hexToBytes } from '@noble/hashes/utils.js'
import { z } from 'zod'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { TransactionExpired } from '#core/errors/coin-errors.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { BlockInfo, CoinApiContext } from '#core/model/coin-api.ts'
import { askJsonRpc } from '#core/network/json-rpc.ts'
import { checkChain } from '#core/network/right-chain.ts'
import { CASPER_DEFAULT_TTL, readCasperInfra } from '../config.ts'

const CHAIN = 'casper'

const status = z.object({
  chainspec_name: z.string(),
  last_added_block_info: z.object({
    hash: z.string(),
    timestamp: z.coerce.date(),
    height: z.number(),
  }),
})

async function askNode<Schema extends z.ZodType>(
  context: CoinApiContext,
  method: string,
  schema: Schema,
  params: object = {},
): Promise<z.infer<Schema>> {
  const { API_CASPER_NODE_ENDPOINT: node } = await readCasperInfra(context)
  const ask = (method: string, params: object) =>
    askJsonRpc(node, method, params, { isQuestion: method !== 'account_put_transaction' })
  await checkChain({
    address: node,
    expected: `Casper (${CHAIN})`,
    askNode: async () =>
      `Casper (${status.parse(await ask('info_get_status', {})).chainspec_name})`,
  })
  return schema.parse(await ask(method, params))
}

type Refusal = Error & { code?: number; data?: unknown }

const isRefusal = (error: unknown): error is Refusal => isErrorNamed(error, 'NodeRefusal')

export async function fetchCasperLatestBlock(context: CoinApiContext): Promise<BlockInfo> {
  const { last_added_block_info: block } = await askNode(context, 'info_get_status', status)
  return { height: block.height, hash: block.hash, time: block.timestamp }
}

/** The node says so in three ways, and one of them also means that it is in trouble. */
function isUnknownAccount({ code, message, data }: Refusal): boolean {
  if (code === -32009 || code === -32026) return true
  return code === -32003 && /value was not found|ValueNotFound/i.test(`${message} ${data}`)
}

export async function fetchCasperBalance(
  context: CoinApiContext,
  address: string,
): Promise<bigint> {
  const purse_identifier = { main_purse_under_public_key: address }
  const answer = z.object({ balance: z.string().regex(/^\d+$/).transform(BigInt) })
  try {
    return (await askNode(context, 'query_balance', answer, { purse_identifier })).balance
  } catch (error) {
    if (isRefusal(error) && isUnknownAccount(error)) return 0n
    throw error
  }
}

const named = z.object({ transaction_hash: z.object({ Version1: z.string() }) })

export async function putCasperTransaction(
  context: CoinApiContext,
  transaction: { payload: { timestamp: string } },
): Promise<string> {
  const params = { transaction: { Version1: transaction } }
  try {
    const answer = await askNode(context, 'account_put_transaction', named, params)
    return answer.transaction_hash.Version1
  } catch (error) {
    if (!isRefusal(error)) throw error
    const { time } = await fetchCasperLatestBlock(context)
    const isInTime = canStillHappen(new Date(transaction.payload.timestamp), time)
    throw isInTime ? error : new TransactionExpired(error.message, {}, { cause: error })
  }
}

const canStillHappen = (signedAt: Date, latestBlock: Date): boolean =>
  latestBlock.getTime() <= signedAt.getTime() + CASPER_DEFAULT_TTL

/** Once for a transaction of the older form, and once for the present one. */
const UNKNOWN_TRANSACTION = [-32000, -32014]

const sent = z.object({
  transaction: z.object({
    Version1: z.object({ payload: z.object({ timestamp: z.coerce.date() }) }),
  }),
  /** Nothing until it stands in a block. */
  execution_info: z.unknown(),
})

/** Nodes also keep what no block took in time. */
export async function hasTransaction(context: CoinApiContext, hash: string): Promise<boolean> {
  // Asked first: what is in no block after that can be too late for all others.
  const { time } = await fetchCasperLatestBlock(context)
  try {
    const params = { transaction_hash: { Version1: hash } }
    const answer = await askNode(context, 'info_get_transaction', sent, params)
    const { timestamp } = answer.transaction.Version1.payload
    return !!answer.execution_info || canStillHappen(timestamp, time)
  } catch (error) {
    if (isRefusal(error) && UNKNOWN_TRANSACTION.includes(error.code ?? 0)) return false
    throw error
  }
}

const chainspec = z.object({ chainspec_bytes: z.object({ chainspec_bytes: z.string() }) })

/** What a payment costs, by the chain's own rules; nothing when they do not say it. */
export const fetchPaymentCost = createAsyncCache(
  async (context: CoinApiContext): Promise<bigint | undefined> => {
    const answer = await askNode(context, 'info_get_chainspec', chainspec)
    const bytes = hexToBytes(answer.chainspec_bytes.chainspec_bytes)
    const rules = new TextDecoder().decode(bytes)
    const [, lane = ''] = /^\s*native_mint_lane\s*=\s*\[([^\]]*)\]/m.exec(rules) ?? []
    const limit = lane.split(',')[3]?.replaceAll('_', '').trim()
    return limit && /^\d+$/.test(limit) ? BigInt(limit) : undefined
  },
  ({ currencyId }) => currencyId,
)
