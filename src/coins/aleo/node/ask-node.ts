import { z } from 'zod'
import { createAsyncCache } from '#core/async/async-cache.ts'
import type { BlockInfo } from '#core/model/coin-api.ts'
import { exactNumber, plainNumber } from '#core/network/answer-fields.ts'
import { network } from '#core/network/network.ts'
import { findOnService } from '#core/network/network-errors.ts'
import { readRecords } from '#core/network/read-records.ts'
import { CREDITS } from '../modes.ts'
import { buildUrl } from './service-urls.ts'

async function askNode<Schema extends z.ZodType>(
  currencyId: string,
  schema: Schema,
  path: string,
  params: Record<string, number> = {},
): Promise<z.infer<Schema>> {
  const url = buildUrl(currencyId, 'node', path)
  return schema.parse((await network({ url, params, exactNumbers: true })).data)
}

/** A number as the chain's programs write it: "5u64", "5u64.private". */
export function readInteger(literal: string | number): bigint {
  const [, digits] = /^(\d+)(?:[iu]\d+)?(?:\.\w+)?$/.exec(String(literal).trim()) ?? []
  if (!digits) throw new Error(`aleo: ${literal} is no integer`)
  return BigInt(digits)
}

export const integer = z.union([z.string(), z.number()]).transform(readInteger)

const block = z.object({
  block_hash: z.string(),
  previous_hash: z.string(),
  header: z.object({
    metadata: z.object({ height: plainNumber, timestamp: plainNumber }),
  }),
})

export async function getBlock(currencyId: string, height?: number): Promise<BlockInfo> {
  const answer = await askNode(currencyId, block, `/block/${height ?? 'latest'}`)
  const { metadata } = answer.header
  return {
    height: metadata.height,
    hash: answer.block_hash,
    time: new Date(metadata.timestamp * 1000),
    ...(metadata.height > 0 && {
      parent: { height: metadata.height - 1, hash: answer.previous_hash },
    }),
  }
}

export const getLatestHeight = (currencyId: string): Promise<number> =>
  askNode(currencyId, plainNumber, '/block/height/latest')

export type Mapping = 'account' | 'bonded' | 'unbonding' | 'withdraw'

/** What a program keeps for an address, such as the chain's own one. */
export async function readMapping(
  currencyId: string,
  mapping: Mapping,
  address: string,
  program = CREDITS,
): Promise<string | undefined> {
  const path = `/program/${program}/mapping/${mapping}/${address}`
  return (await findOnService(askNode(currencyId, z.string().nullable(), path))) ?? undefined
}

const listed = z.object({
  transaction_id: z.string(),
  /** A program may call the chain's own one several times. */
  transition_id: z.string().nullish(),
  transaction_status: z.string(),
  block_number: plainNumber,
  block_timestamp: plainNumber,
  program_id: z.string(),
  function_id: z.string(),
  sender_address: z.string().nullish(),
  recipient_address: z.string().nullish(),
  amount: integer.nullish(),
})

export type PublicTransaction = z.infer<typeof listed>

const list = z.object({
  transactions: z.array(z.unknown()),
  pagination: z.object({ has_next: z.boolean() }).nullish(),
})

export const PAGE_SIZE = 50

/** Newest first. */
export async function listTransactions(
  currencyId: string,
  address: string,
  offset: number,
): Promise<{ transactions: PublicTransaction[]; hasNext: boolean }> {
  const place = { limit: PAGE_SIZE, offset }
  const page = await askNode(currencyId, list, `/transactions/address/${address}`, place)
  return {
    transactions: await readRecords('aleo', page.transactions, record => [listed.parse(record)]),
    hasNext: page.pagination?.has_next === true,
  }
}

const argument = z.object({
  type: z.string(),
  id: z.string(),
  value: z.string().nullish(),
  /** Of the record that it spends. */
  tag: z.string().nullish(),
})

const transition = z.object({
  id: z.string(),
  program: z.string(),
  function: z.string(),
  inputs: z.array(argument),
  outputs: z.array(argument),
  tpk: z.string(),
})

export type Transition = z.infer<typeof transition>

const execution = z.object({ transitions: z.array(transition) })

const details = z.object({
  status: z.string(),
  block_hash: z.string(),
  block_height: plainNumber,
  fee_value: integer.nullish(),
  execution: execution.nullish(),
  fee: z.object({ transition }).nullish(),
})

export type TransactionDetails = z.infer<typeof details>

/** Of one that was refused, only the fee has moved. */
export const isAccepted = (status: string): boolean => status.toLowerCase() === 'accepted'

/** Only what is in a block can be asked for, and it never changes. */
export const getTransaction = createAsyncCache(
  (currencyId: string, id: string): Promise<TransactionDetails> =>
    askNode(currencyId, details, `/transaction/${id}`),
  (currencyId, id) => `${currencyId} ${id}`,
  { ttl: 3_600_000, max: 2000 },
)

const waiting = z.object({ id: z.string(), execution: execution.nullish() })

/** Everybody's. */
export async function listWaitingTransactions(
  currencyId: string,
): Promise<z.infer<typeof waiting>[]> {
  const all = await askNode(currencyId, z.array(z.unknown()), '/memoryPool/transactions')
  return readRecords('aleo queue', all, record => [waiting.parse(record)])
}

/** Of the transition that made an output, once it is in a block. */
export const findTransition = (currencyId: string, outputId: string): Promise<string | undefined> =>
  findOnService(askNode(currencyId, z.string(), `/find/transitionID/${outputId}`))

const committee = z.object({ members: z.record(z.string(), z.unknown()) })
const member = z.tuple([exactNumber, z.boolean(), plainNumber]).rest(z.unknown())

export async function getCommittee(
  currencyId: string,
): Promise<Record<string, z.infer<typeof member>>> {
  const { members } = await askNode(currencyId, committee, '/committee/latest')
  const known = await readRecords(
    'aleo validators',
    Object.entries(members),
    ([address, facts]) => [[address, member.parse(facts)] as const],
  )
  return Object.fromEntries(known)
}
