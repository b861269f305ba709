import { utf8ToBytes } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { z } from 'zod'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { BlockInfo, CoinApiContext } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { askJsonRpc } from '#core/network/json-rpc.ts'
import { checkChain } from '#core/network/right-chain.ts'
import { readNearConfig } from '../config.ts'

export async function callNode<Result>(
  context: CoinApiContext,
  method: string,
  params: unknown[] | object,
): Promise<Result> {
  const { API_NEAR_PRIVATE_NODE: node } = (await readNearConfig(context)).infra
  await checkChain({
    address: node,
    expected: 'NEAR (mainnet)',
    async askNode() {
      const { chain_id } = await askJsonRpc<{ chain_id?: string }>(node, 'status', [], {
        isQuestion: true,
      })
      return chain_id && `NEAR (${chain_id})`
    },
  })
  return askJsonRpc(node, method, params, { isQuestion: method !== 'send_tx' })
}

export async function askNode<Schema extends z.ZodType>(
  context: CoinApiContext,
  schema: Schema,
  method: string,
  params: unknown[] | object,
): Promise<z.infer<Schema>> {
  return schema.parse(await callNode(context, method, params))
}

/** Nothing where the node says, by one of these names, that there is none. */
export async function unlessMissing<Result>(
  question: Promise<Result>,
  ...reasons: string[]
): Promise<Result | undefined> {
  try {
    return await question
  } catch (error) {
    if (reasons.includes(getReason(error) ?? '')) return undefined
    throw error
  }
}

/** The name that the node has for its refusal. */
export const getReason = (error: unknown): string | undefined =>
  isErrorNamed(error, 'NodeRefusal') && 'reason' in error ? String(error.reason) : undefined

const block = z.object({
  header: z.object({
    height: z.number(),
    hash: z.string(),
    prev_hash: z.string().nullish(),
    prev_height: z.number().nullish(),
    /** In billionths of a second. */
    timestamp: z.number(),
  }),
})

/** The latest one that no other can take the place of. */
export const getFinalBlockHeader = (context: CoinApiContext): Promise<BlockInfo> =>
  readBlock(context, { finality: 'final' })

export async function getBlockHeaderAtHeight(
  context: CoinApiContext,
  height: number,
): Promise<BlockInfo> {
  if (!Number.isInteger(height) || height < 0) {
    throw new Error(`Near: invalid block height ${height}`)
  }
  return readBlock(context, { block_id: height })
}

async function readBlock(context: CoinApiContext, which: object): Promise<BlockInfo> {
  const { header } = await askNode(context, block, 'block', which)
  const { height, hash, timestamp, prev_height, prev_hash } = header
  return {
    height,
    hash,
    time: new Date(Math.floor(timestamp / 1e6)),
    ...(prev_height && prev_hash && { parent: { height: prev_height, hash: prev_hash } }),
  }
}

const account = z.object({
  amount: exactNumber,
  storage_usage: z.number(),
  block_hash: z.string(),
})

export type NodeAccount = z.infer<typeof account>

/** An account that nobody has paid yet does not exist. `amount` is without what lies in pools. */
export const getNearAccount = (
  context: CoinApiContext,
  account_id: string,
): Promise<NodeAccount | undefined> =>
  unlessMissing(
    askNode(context, account, 'query', {
      request_type: 'view_account',
      finality: 'final',
      account_id,
    }),
    'UNKNOWN_ACCOUNT',
  )

/** Screens ask at every key. */
export const nearAccountExists = createAsyncCache(
  async (context: CoinApiContext, id: string) => (await getNearAccount(context, id)) !== undefined,
  (_context, id) => id,
  { ttl: 10_000 },
)

const accessKey = z.object({
  nonce: exactNumber,
  block_hash: z.string(),
  block_height: z.number(),
})

export type AccessKey = z.infer<typeof accessKey>

export async function getNearAccessKey(
  context: CoinApiContext,
  account_id: string,
  public_key: string,
): Promise<AccessKey> {
  const question = { request_type: 'view_access_key', finality: 'final', account_id, public_key }
  const found = await unlessMissing(
    askNode(context, accessKey, 'query', question),
    'UNKNOWN_ACCESS_KEY',
    'UNKNOWN_ACCOUNT',
  )
  if (!found) throw new Error(`Near: no access key found for ${account_id}`)
  return found
}

/** What the contract gave, or why it did not run, which counts as an answer, too. */
const returned = z.union([
  z.object({ result: z.array(z.number()) }),
  z.object({ error: z.string() }),
])

/** Asks a contract as it was at a block. Nothing where there is no contract any more. */
export async function viewContract<Schema extends z.ZodType>(
  context: CoinApiContext,
  schema: Schema,
  account_id: string,
  method_name: string,
  args: object,
  block_id: string,
): Promise<z.infer<Schema> | undefined> {
  const answer = await unlessMissing(
    askNode(context, returned, 'query', {
      request_type: 'call_function',
      block_id,
      account_id,
      method_name,
      args_base64: base64.encode(utf8ToBytes(JSON.stringify(args))),
    }),
    'UNKNOWN_ACCOUNT',
    'NO_CONTRACT_CODE',
  )
  if (!answer) return undefined
  if ('error' in answer) {
    if (/CodeDoesNotExist|MethodNotFound/.test(answer.error)) return undefined
    throw new Error(`Near: ${account_id} does not answer: ${answer.error}`)
  }
  return schema.parse(JSON.parse(new TextDecoder().decode(Uint8Array.from(answer.result))))
}

const genesis = z.object({ transaction_validity_period: z.number() })

/** So many blocks after the one that it names, a transaction expires. It never changes. */
export const getValidityPeriod = createAsyncCache(
  async (context: CoinApiContext): Promise<number> =>
    (await askNode(context, genesis, 'genesis_config', [])).transaction_validity_period,
  ({ currencyId }) => currencyId,
)
