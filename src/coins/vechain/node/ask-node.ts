import { z } from 'zod'
import { TRANSFER_TOPIC, writeContractWord } from '#core/encoding/contract-call.ts'
import { TransactionExpired } from '#core/errors/coin-errors.ts'
import type { BlockInfo, CoinApiContext } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { network } from '#core/network/network.ts'
import { isHttpError, isKnownTo, UnexpectedHttpAnswer } from '#core/network/network-errors.ts'
import { checkChain } from '#core/network/right-chain.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { getVechainChainTag, getVechainNodeUrl } from '../config.ts'

async function askNode<Answer>(
  context: CoinApiContext,
  path: string,
  data?: object,
): Promise<Answer> {
  const config = await context.config()
  const node = getVechainNodeUrl(config)
  await checkChain({
    address: node,
    expected: nameChain(getVechainChainTag(config)),
    /** The last byte of the first block's id is the chain's tag. */
    async askNode() {
      const url = serviceUrl(node, '/blocks/0')
      const { data: first } = await network<{ id?: string } | null>({ url })
      return first?.id ? nameChain(Number.parseInt(first.id.slice(-2), 16)) : undefined
    },
  })
  const isQuestion = path !== TRANSACTIONS
  const url = serviceUrl(node, path)
  const request = data ? { method: 'POST', url, data, timeout: TIMEOUT, isQuestion } : { url }
  return (await network<Answer>(request)).data
}

const nameChain = (tag: number): string => `VeChain (chain tag ${tag})`

/** Of all that is posted, only what goes here changes something. */
const TRANSACTIONS = '/transactions'

/** Milliseconds. */
const TIMEOUT = 30_000

/** Of VET and of VTHO, in hexadecimal. */
type AccountAnswer = { balance: string; energy: string }

export const getVechainAccount = (context: CoinApiContext, address: string) =>
  askNode<AccountAnswer>(context, `/accounts/${address}`)

type BlockAnswer = {
  number: number
  id: string
  timestamp: number
  /** What a unit of gas costs at least, in hexadecimal. */
  baseFeePerGas?: string
}

export async function getVechainLastBlock(context: CoinApiContext): Promise<BlockInfo> {
  const { number: height, id, timestamp } = await askNode<BlockAnswer>(context, '/blocks/best')
  return { height, hash: id, time: new Date(timestamp * 1000) }
}

/** It rises while blocks are full. */
export async function fetchLeastPrice(context: CoinApiContext): Promise<bigint> {
  const { baseFeePerGas } = await askNode<BlockAnswer>(context, '/blocks/best')
  return exactNumber.parse(baseFeePerGas ?? 0)
}

/** Those of `transactions` come only when they are asked for. */
const wholeBlock = z.object({
  number: z.number(),
  id: z.string(),
  parentID: z.string(),
  timestamp: z.number(),
  transactions: z.array(z.unknown()),
})
export type WholeBlock = z.infer<typeof wholeBlock>

export async function fetchBlock(
  context: CoinApiContext,
  height: number,
  expanded: boolean,
): Promise<WholeBlock> {
  if (!Number.isSafeInteger(height) || height < 0) {
    throw new Error(`vechain: getBlock: invalid revision ${height}`)
  }
  const block = await askNode(context, `/blocks/${height}?expanded=${expanded}`)
  if (!block) throw new Error(`vechain: there is no block ${height}`)
  return wholeBlock.parse(block)
}

export const amount = z
  .string()
  .regex(/^0x[0-9a-f]+$/i)
  .transform(BigInt)

const logMeta = z.object({
  txID: z.string(),
  /** Who has signed the transaction. */
  txOrigin: z.string(),
  blockID: z.string(),
  blockNumber: z.number(),
  blockTimestamp: z.number(),
})
export type LogMeta = z.infer<typeof logMeta>
export const transferLog = z.object({
  sender: z.string(),
  recipient: z.string(),
  amount,
  meta: logMeta,
})
export const eventLog = z.object({
  address: z.string(),
  topics: z.array(z.string()),
  data: z.string(),
  meta: logMeta,
})
export type TokenEvent = Omit<z.infer<typeof eventLog>, 'meta'>

export type LogRange = { fromBlock: number; offset: number }

/** Its tokens announce their transfers as those of Ethereum do. */
export const VECHAIN_TRANSFER_TOPIC = TRANSFER_TOPIC
/** Nodes refuse to give more than 1000. */
const PAGE_SIZE = 500

/** Oldest first, so that a new block moves nothing to another page. */
const describePage = ({ fromBlock, offset }: LogRange) => ({
  range: { unit: 'block', from: fromBlock },
  options: { offset, limit: PAGE_SIZE },
  order: 'asc',
})

const list = z.array(z.unknown())

export const fetchVetTransfers = async (
  context: CoinApiContext,
  address: string,
  range: LogRange,
): Promise<unknown[]> =>
  list.parse(
    await askNode(context, '/logs/transfer', {
      ...describePage(range),
      criteriaSet: [{ sender: address }, { recipient: address }],
    }),
  )

/** Of all tokens, and of collectibles, which have a fourth topic. */
export async function fetchTokenTransfers(
  context: CoinApiContext,
  address: string,
  range: LogRange,
): Promise<unknown[]> {
  const party = `0x${writeContractWord(address)}`
  const answer = await askNode(context, '/logs/event', {
    ...describePage(range),
    criteriaSet: [
      { topic0: VECHAIN_TRANSFER_TOPIC, topic1: party },
      { topic0: VECHAIN_TRANSFER_TOPIC, topic2: party },
    ],
  })
  return list.parse(answer)
}

const receipt = z.object({
  gasPayer: z.string(),
  /** The fee in VTHO. */
  paid: amount,
  /** All that it did was taken back. */
  reverted: z.boolean(),
  meta: logMeta,
})

/** Nothing until a block has the transaction. */
export const fetchReceipt = async (context: CoinApiContext, hash: string) =>
  receipt.nullable().parse(await askNode(context, `${TRANSACTIONS}/${hash}/receipt`))

export const fetchTransaction = (context: CoinApiContext, hash: string) =>
  askNode<{ clauses: { to: string | null }[] } | null>(context, `${TRANSACTIONS}/${hash}`)

/** A transaction does one thing or several. */
export type Clause = {
  /** Nothing makes a new contract. */
  to: string | null
  value: bigint
  /** In hexadecimal. */
  data: string
}

type Trial = { data: string; gasUsed: number; reverted: boolean }

/** What the clauses would do in the next block. */
export async function tryClauses(
  context: CoinApiContext,
  clauses: Clause[],
  caller?: string,
): Promise<Trial[]> {
  const answer = await askNode(context, '/accounts/*', {
    clauses: clauses.map(({ value, ...clause }) => ({
      ...clause,
      value: `0x${value.toString(16)}`,
    })),
    ...(caller && { caller }),
  })
  return list.parse(answer) as Trial[]
}

export async function hasTransaction(context: CoinApiContext, hash: string): Promise<boolean> {
  return isKnownTo(askNode(context, `${TRANSACTIONS}/${hash}?pending=true`), hash)
}

export async function submitVechainTransaction(
  context: CoinApiContext,
  signed: string,
): Promise<string> {
  try {
    const { id } = await askNode<{ id?: string }>(context, TRANSACTIONS, { raw: `0x${signed}` })
    if (!id) throw new UnexpectedHttpAnswer('Expected an ID to be returned')
    return id
  } catch (error) {
    // The node says so with the status by which others turn away who asks too often.
    if (!isHttpError(error) || !error.message.startsWith('tx rejected')) throw error
    const Refusal = error.message.includes('expired') ? TransactionExpired : Error
    throw new Refusal(error.message)
  }
}
