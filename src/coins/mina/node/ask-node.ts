import { z } from 'zod'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { network } from '#core/network/network.ts'
import { isHttpError } from '#core/network/network-errors.ts'
import { checkChain } from '#core/network/right-chain.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { readMinaInfra } from '../config.ts'

const NETWORK = 'mainnet'
const TIMEOUT = 30_000

const networks = z.object({ network_identifiers: z.array(z.object({ network: z.string() })) })

async function post(url: string, data: object): Promise<unknown> {
  const isQuestion = !url.endsWith('/construction/submit')
  return (await network({ method: 'POST', url, data, timeout: TIMEOUT, isQuestion })).data
}

/** Rosetta's form: every question is sent as a body that names the network. */
export async function askRosetta<Schema extends z.ZodType>(
  context: CoinApiContext,
  path: string,
  schema: Schema,
  question: object = {},
): Promise<z.infer<Schema>> {
  const { API_MINA_ROSETTA_NODE: node } = await readMinaInfra(context)
  const ask = (at: string, data: object) => post(serviceUrl(node, at), data)
  await checkChain({
    address: node,
    expected: `Mina (${NETWORK})`,
    async askNode() {
      const { network_identifiers } = networks.parse(await ask('/network/list', { metadata: {} }))
      const names = network_identifiers.map(one => one.network)
      return names.includes(NETWORK) || !names[0] ? undefined : `Mina (${names[0]})`
    },
  })
  const network_identifier = { blockchain: 'mina', network: NETWORK }
  return schema.parse(await ask(path, { network_identifier, ...question }))
}

/** Such a node answers with status 500 whatever it refuses. Nothing when it gave no reason at all. */
export function getRefusal(error: unknown): string | undefined {
  if (!isHttpError(error) || error.status !== 500) return undefined
  const { message } = (error.body ?? {}) as { message?: unknown }
  return typeof message === 'string' ? message : undefined
}

/** Only the node's own word for it means that something is not there. */
export async function findOnNode<Answer>(
  answer: Promise<Answer>,
  missing: 'Account not found' | 'Transaction not found',
): Promise<Answer | undefined> {
  try {
    return await answer
  } catch (error) {
    if (getRefusal(error)?.startsWith(missing)) return undefined
    throw error
  }
}

const amount = z.string().regex(/^\d+$/).transform(BigInt)

const balance = z.object({
  balances: z
    .array(z.object({ metadata: z.object({ total_balance: amount, liquid_balance: amount }) }))
    .min(1),
})

/** An address that nobody has paid yet has no account. */
export async function fetchBalance(context: CoinApiContext, address: string) {
  const question = { account_identifier: { address } }
  const answer = askRosetta(context, '/account/balance', balance, question)
  const found = await findOnNode(answer, 'Account not found')
  const { total_balance: total = 0n, liquid_balance: liquid = 0n } =
    found?.balances[0]?.metadata ?? {}
  return { total, liquid }
}

const status = z.object({
  current_block_identifier: z.object({ index: z.number(), hash: z.string() }),
  /** In milliseconds. */
  current_block_timestamp: z.number(),
})

export async function fetchLastBlock(context: CoinApiContext) {
  const { current_block_identifier: block, current_block_timestamp: time } = await askRosetta(
    context,
    '/network/status',
    status,
  )
  return { height: block.index, hash: block.hash, time: new Date(time) }
}

const delegate = z.object({
  data: z.object({
    account: z
      .object({ delegateAccount: z.object({ publicKey: z.string() }).nullish() })
      .nullable(),
  }),
})

const DELEGATE_QUERY =
  'query ($key: PublicKey!) { account(publicKey: $key) { delegateAccount { publicKey } } }'

/** The account itself, unless it has chosen somebody else. */
export async function fetchDelegate(context: CoinApiContext, address: string): Promise<string> {
  const { API_MINA_GRAPHQL_NODE: node } = await readMinaInfra(context)
  const question = { query: DELEGATE_QUERY, variables: { key: address } }
  const { data } = delegate.parse(await post(serviceUrl(node, ''), question))
  return data.account?.delegateAccount?.publicKey ?? address
}
