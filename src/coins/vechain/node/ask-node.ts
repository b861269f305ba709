import { writeContractWord } from '#core/encoding/contract-call.ts'
import { TransactionExpired } from '#core/errors/coin-errors.ts'
import type { BlockInfo, CoinApiContext } from '#core/model/coin-api.ts'
import { network } from '#core/network/network.ts'
import { isHttpError } from '#core/network/network-errors.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { getVechainNodeUrl } from '../config.ts'

async function askNode<Answer>(
  context: CoinApiContext,
  path: string,
  data?: object,
): Promise<Answer> {
  const url = serviceUrl(getVechainNodeUrl(await context.config()), path)
  const request = data ? { method: 'POST', url, data, timeout: TIMEOUT } : { url }
  return (await network<Answer>(request)).data
}

/** Milliseconds. */
const TIMEOUT = 30_000

/** Of VET and of VTHO, in hexadecimal. */
type AccountAnswer = { balance: string; energy: string }

export const getVechainAccount = (context: CoinApiContext, address: string) =>
  askNode<AccountAnswer>(context, `/accounts/${address}`)

type BlockAnswer = { number: number; id: string; timestamp: number; parentID: string }

export async function getVechainLastBlock(context: CoinApiContext): Promise<BlockInfo> {
  const { number: height, id, timestamp } = await askNode<BlockAnswer>(context, '/blocks/best')
  return { height, hash: id, time: new Date(timestamp * 1000) }
}

type LogMeta = {
  txID: string
  /** Who has signed the transaction. */
  txOrigin: string
  blockID: string
  blockNumber: number
  blockTimestamp: number
}
export type TransferLog = { sender: string; recipient: string; amount: string; meta: LogMeta }
export type EventLog = { address: string; topics: string[]; data: string; meta: LogMeta }

export type LogRange = { fromBlock: number; offset: number }

const VECHAIN_TRANSFER_TOPIC = '0xddf252ad1be2c89b69c2b068fc378daa952ba7f163c4a11628f55a4df523b3ef'
/** Nodes refuse to give more than 1000. */
const PAGE_SIZE = 500

/** Oldest first, so that a new block moves nothing to another page. */
const describePage = ({ fromBlock, offset }: LogRange) => ({
  range: { unit: 'block', from: fromBlock },
  options: { offset, limit: PAGE_SIZE },
  order: 'asc',
})

export const fetchVetTransfers = (context: CoinApiContext, address: string, range: LogRange) =>
  askNode<TransferLog[]>(context, '/logs/transfer', {
    ...describePage(range),
    criteriaSet: [{ sender: address }, { recipient: address }],
  })

/** Of all tokens, and of collectibles, which have a fourth topic. */
export function fetchTokenTransfers(context: CoinApiContext, address: string, range: LogRange) {
  const party = `0x${writeContractWord(address)}`
  return askNode<EventLog[]>(context, '/logs/event', {
    ...describePage(range),
    criteriaSet: [
      { topic0: VECHAIN_TRANSFER_TOPIC, topic1: party },
      { topic0: VECHAIN_TRANSFER_TOPIC, topic2: party },
    ],
  })
}

type Receipt = {
  gasPayer: string
  /** The fee in VTHO, in hexadecimal. */
  paid: string
  /** All that it did was taken back. */
  reverted: boolean
  meta: LogMeta
}

/** Nothing until a block has the transaction. */
export const fetchReceipt = (context: CoinApiContext, hash: string) =>
  askNode<Receipt | null>(context, `/transactions/${hash}/receipt`)

export const fetchTransaction = (context: CoinApiContext, hash: string) =>
  askNode<{ clauses: { to: string | null }[] } | null>(context, `/transactions/${hash}`)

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
export const tryClauses = (context: CoinApiContext, clauses: Clause[], caller?: string) =>
  askNode<Trial[]>(context, '/accounts/*', {
    clauses: clauses.map(({ value, ...clause }) => ({
      ...clause,
      value: `0x${value.toString(16)}`,
    })),
    ...(caller && { caller }),
  })

export async function hasTransaction(context: CoinApiContext, hash: string): Promise<boolean> {
  return !!(await askNode<object | null>(context, `/transactions/${hash}?pending=true`))
}

export async function submitVechainTransaction(
  context: CoinApiContext,
  signed: string,
): Promise<string> {
  try {
    const { id } = await askNode<{ id?: string }>(context, '/transactions', { raw: `0x${signed}` })
    if (!id) throw new Error('Expected an ID to be returned')
    return id
  } catch (error) {
    // The node says so with the status by which others turn away who asks too often.
    if (!isHttpError(error) || !error.message.startsWith('tx rejected')) throw error
    const Refusal = error.message.includes('expired') ? TransactionExpired : Error
    throw new Refusal(error.message)
  }
}
