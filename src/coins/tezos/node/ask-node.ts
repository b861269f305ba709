import { z } from 'zod'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { type NetworkRequest, network } from '#core/network/network.ts'
import { findOnService, isHttpError } from '#core/network/network-errors.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import type { TezosConfig } from '../config.ts'

const HEAD = '/chains/main/blocks/head'

export async function askNode<Schema extends z.ZodType>(
  context: CoinApiContext,
  schema: Schema,
  path: string,
  /** What is sent along. A text is sent as JSON, too. */
  data?: unknown,
  { isQuestion }: Pick<NetworkRequest, 'isQuestion'> = {},
): Promise<z.infer<Schema>> {
  const { node }: TezosConfig = await context.config()
  const request =
    data === undefined
      ? {}
      : {
          method: 'POST',
          data: JSON.stringify(data),
          headers: { 'Content-Type': 'application/json' },
          isQuestion,
        }
  const answer = await network({ url: serviceUrl(node, path), ...request })
  return schema.parse(answer.data)
}

const header = z.object({ hash: z.string(), level: z.number(), chain_id: z.string() })
const constants = z.object({ max_operations_time_to_live: z.number() })

/** The newest block that the chain will not exchange any more; an operation lives on from there. */
export const getBranch = (context: CoinApiContext) =>
  askNode(context, header, '/chains/main/blocks/head~2/header')

export const getHead = (context: CoinApiContext) => askNode(context, header, `${HEAD}/header`)

/** What accounts did in a block, which is so many blocks older than the newest one. */
export const listHashes = (context: CoinApiContext, age: number): Promise<string[]> =>
  askNode(context, z.array(z.string()), `${HEAD}~${age}/operation_hashes/${OF_ACCOUNTS}`)

/** The others are about votes and blocks. */
const OF_ACCOUNTS = 3

export const getOperationLifetime = async (context: CoinApiContext): Promise<number> =>
  (await askNode(context, constants, `${HEAD}/context/constants`)).max_operations_time_to_live

export type Signer = { nextCounter: bigint; isRevealed: boolean }

export async function getSigner(context: CoinApiContext, address: string): Promise<Signer> {
  const contract = `${HEAD}/context/contracts/${address}`
  const [counter, key] = await Promise.all([
    findOnService(askNode(context, exactNumber, `${contract}/counter`)),
    findOnService(askNode(context, z.string().nullish(), `${contract}/manager_key`)),
  ])
  return { nextCounter: (counter ?? 0n) + 1n, isRevealed: !!key }
}

/** Why a node refuses something. It answers with status 500, as when it fails, and with a list. */
export const readReasons = (error: unknown) =>
  isHttpError(error) ? z.array(reason).min(1).safeParse(error.body).data : undefined

const reason = z.looseObject({ id: z.string() })

const result = z.object({
  status: z.string(),
  consumed_milligas: z.coerce.number().optional(),
  allocated_destination_contract: z.boolean().optional(),
  originated_contracts: z.array(z.string()).optional(),
  paid_storage_size_diff: z.coerce.number().optional(),
  errors: z.array(reason).optional(),
})
const simulated = z.object({
  contents: z.array(
    z.object({
      metadata: z.object({
        operation_result: result,
        internal_operation_results: z.array(z.object({ result })).optional(),
      }),
    }),
  ),
})
export type StepResult = z.infer<typeof result>

/** What each operation would do, those that contracts make included. Some, a node does not even try. */
export async function simulate(
  context: CoinApiContext,
  chainId: string,
  operation: { branch: string; contents: readonly object[] },
): Promise<StepResult[][]> {
  const path = `${HEAD}/helpers/scripts/simulate_operation`
  const attempt = {
    chain_id: chainId,
    operation: { ...operation, signature: ANY_SIGNATURE },
  }
  try {
    const { contents } = await askNode(context, simulated, path, attempt, { isQuestion: true })
    return contents.map(({ metadata }) => [
      metadata.operation_result,
      ...(metadata.internal_operation_results ?? []).map(inner => inner.result),
    ])
  } catch (error) {
    const errors = readReasons(error)
    if (errors) return [[{ status: 'failed', errors }]]
    throw error
  }
}

/** Nobody checks it, but it has to be there. */
const ANY_SIGNATURE =
  'edsigtXomBKi5CTRf5cjATJWSyaRvhfYNHqSUGrn4SdbYRcGwQrUGjzEfQDTuqHhuA8b2d8NarZjz8TRf65WkpQmo423BtomS8Q'
