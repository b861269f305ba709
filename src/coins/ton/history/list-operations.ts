import { bytesToHex } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { Address } from '@ton/core'
import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { readRecords } from '#core/network/read-records.ts'
import { JettonOpCode } from '../jetton-transfer.ts'
import { readAddress, writeWalletAddress } from '../wallet-contract.ts'
import { toJetton } from './balances.ts'
import { decodeTonComment } from './comment.ts'
import {
  type AddressBook,
  type ChainMessage,
  type ChainTransaction,
  chainTransaction,
  fetchAllJettonTransfers,
  fetchAllTonTransactions,
  type JettonTransfer,
  jettonTransfer,
} from './fetch-history.ts'

/** Seconds that all the contracts on a jetton's way may take. */
const LONGEST_WAY = 600
/** Seconds by which one list may be behind the other. */
const LATEST_LIST = 3600

export async function listOperations(
  context: CoinApiContext,
  address: string,
  { minHeight }: PageOptions,
): Promise<Page<ChainOperation>> {
  const [{ transactions, names }, transfers] = await Promise.all([
    fetchAllTonTransactions(context, address, minHeight - LONGEST_WAY),
    fetchAllJettonTransfers(context, address, minHeight),
  ])
  return { items: await toChainOperations(address, transactions, transfers, names) }
}

/** From the records as the indexer gives them. */
export async function toChainOperations(
  address: string,
  transactions: unknown[],
  transfers: unknown[],
  names: AddressBook,
): Promise<ChainOperation[]> {
  const own = Address.parse(address).toRawString()
  const write = (raw: string | null | undefined): string => {
    const parsed = readAddress(raw ?? '')
    if (!raw || !parsed) return ''
    if (parsed.toRawString() === own) return address
    return names[raw]?.user_friendly ?? writeWalletAddress(parsed)
  }
  const unreadTraces = new Set<unknown>()
  const frames = await readRecords('ton', transactions, record => {
    try {
      return [readTransaction(chainTransaction.parse(record), address, write)]
    } catch (error) {
      unreadTraces.add((record as { trace_id?: unknown } | null)?.trace_id)
      throw error
    }
  })
  // Newest first: the last one with the trace is what began it here.
  const byTrace = new Map(frames.map(frame => [frame.trace || frame.explorerHash, frame]))
  const movedJettons = await readRecords('ton', transfers, record => {
    const transfer = jettonTransfer.parse(record)
    const trace = transfer.trace_id ?? ''
    const frame = byTrace.get(trace)
    // Only what began it tells the hash by which the pending payment is known.
    if (unreadTraces.has(trace) && !frame?.isSender) return []
    // Anybody can ask for the owner's jettons, in vain.
    const isOrdered = !transfer.transaction_aborted || frame?.isSender
    if (!isOrdered) return []
    // One of the two lists is late. By the transfer's own hash, the payment would soon stand there twice.
    if (!frame && write(transfer.source) === address) throw new Error(`${trace} is not listed yet`)
    return toJettonOperations(transfer, address, write, frame)
  })
  return [...movedJettons, ...frames.flatMap(({ operations }) => operations)]
}

type WriteAddress = (raw: string | null | undefined) => string
type Frame = {
  trace: string | null | undefined
  tx: ChainOperation['tx']
  explorerHash: string
  /** The owner has begun it here. */
  isSender: boolean
  operations: ChainOperation[]
}

function readTransaction(
  transaction: ChainTransaction,
  address: string,
  write: WriteAddress,
): Frame {
  const { hash, trace_id, now, total_fees, description, in_msg, out_msgs } = transaction
  const isSender = !in_msg?.source
  const sent = out_msgs.filter(({ destination }) => destination)
  const isRefused = description?.aborted || !!description?.action?.skipped_actions
  const fees = BigInt(total_fees) + sumOf(sent, 'fwd_fee')
  // A payment to the wallet pays for its own arrival.
  const received = sumOf(in_msg ? [in_msg] : [], 'value') - sumOf(sent, 'value') - fees

  const explorerHash = toHex(hash)
  const tx = {
    // Known when the message leaves the wallet; the transaction's own hash is not.
    hash: in_msg ? toHex(in_msg.hash) : explorerHash,
    ...atTime(now),
    fees: isSender ? fees : received < 0n ? -received : 0n,
    feesPayer: isSender || received < 0n ? address : write(in_msg.source),
    failed: isSender && sent.length === 0 && isRefused,
  }
  const describe = (
    type: 'IN' | 'OUT' | 'FEES',
    value: bigint,
    message: ChainMessage | null | undefined,
    index = 0,
  ): ChainOperation => ({
    id: `${explorerHash} ${type} ${index}`,
    type,
    value,
    senders: [isSender ? address : write(message?.source)],
    recipients: [write(message?.destination) || address],
    asset: { type: 'native' },
    tx,
    details: { explorerHash, ...describeComment(message?.message_content?.body) },
  })
  const operations =
    isSender && sent.length > 0
      ? sent.map((message, index) => {
          const isJetton = Number(message.opcode) === JettonOpCode.Transfer
          const type = isJetton ? 'FEES' : 'OUT'
          return describe(type, BigInt(message.value ?? 0), message, index)
        })
      : received > 0n
        ? [describe('IN', received, in_msg)]
        : received < 0n
          ? [describe('FEES', 0n, in_msg)]
          : []
  return { trace: trace_id, tx, explorerHash, isSender, operations }
}

/** Two, if the owner has paid itself. */
function toJettonOperations(
  transfer: JettonTransfer,
  address: string,
  write: WriteAddress,
  frame: Frame | undefined,
): ChainOperation[] {
  const { transaction_hash, transaction_now, forward_payload } = transfer
  const source = write(transfer.source)
  const destination = write(transfer.destination)
  const types = [...(source === address ? ['OUT'] : []), ...(destination === address ? ['IN'] : [])]
  const explorerHash = frame?.explorerHash ?? toHex(transaction_hash)
  // Some transfers reach the wallet without a transaction. With one that is only late, it gets another hash.
  const isUnfinished = !frame && transaction_now > Date.now() / 1000 - LATEST_LIST
  const tx = frame?.tx ?? {
    hash: explorerHash,
    ...atTime(transaction_now),
    fees: 0n,
    feesPayer: source,
  }
  return types.map(type => ({
    id: `${toHex(transaction_hash)} ${type}`,
    type,
    value: BigInt(transfer.amount),
    senders: [source],
    recipients: [destination],
    asset: toJetton(transfer.jetton_master),
    tx: { ...tx, failed: !!transfer.transaction_aborted },
    details: { explorerHash, ...describeComment(forward_payload) },
    ...(isUnfinished && { isUnfinished }),
  }))
}

/** The chain's parts number their blocks apart. What they share is the time, so it is the height. */
const atTime = (seconds: number) => {
  const date = new Date(seconds * 1000)
  return { date, block: { height: seconds, hash: '', time: date } }
}

function describeComment(body: string | null | undefined) {
  const text = decodeTonComment(body)
  return text ? { comment: { isEncrypted: false, text } } : {}
}

const sumOf = (messages: ChainMessage[], field: 'value' | 'fwd_fee'): bigint =>
  messages.reduce((sum, message) => sum + BigInt(message[field] ?? 0), 0n)

const toHex = (hash: string): string => bytesToHex(base64.decode(hash))
