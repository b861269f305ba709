import { base64 } from '@scure/base'
import { groupBy } from '#core/collections/group-by.ts'
import type { ChainOperation } from '#core/model/coin-api.ts'
import { COIN, toAsset } from '../assets.ts'
import type { ListedTransaction, TransactionRecord } from './records.ts'

type Move = { assetId?: string; from: string; to: string; amount: bigint }

/** What one transaction did to the account, with all that contracts did in its course. */
export function toChainOperations(address: string, record: ListedTransaction): ChainOperation[] {
  const all = flatten(record)
  const rewards = all.reduce((sum, one) => sum + sumRewards(address, one), 0n)
  const moves = all
    .flatMap(listMoves)
    .filter(({ from, to }) => (from === address) !== (to === address))
  const isSender = record.sender === address
  const memo = readMemo(record.note)
  const describe = (type: string, value: bigint, details: object = {}): ChainOperation => ({
    ...describeTransaction(record),
    type,
    value,
    asset: COIN,
    senders: [record.sender],
    recipients: listRecipients(record),
    details: { ...(memo && { memo }), ...details },
  })

  const byAsset = groupBy(moves, ({ assetId = '' }) => assetId)
  const { '': coins = [], ...assets } = Object.fromEntries(byAsset)
  const tokens = Object.entries(assets).flatMap(([assetId, own]) => {
    const change = sumMoves(address, own)
    if (change === 0n) return []
    const operation = describe(change > 0n ? 'IN' : 'OUT', abs(change))
    return [{ ...operation, ...listSides(own), asset: toAsset(assetId) }]
  })
  const change = sumMoves(address, coins) + rewards
  const sides = coins.length > 0 ? listSides(coins) : {}
  const details = rewards > 0n ? { rewards } : {}
  const consent = isSender ? findConsent(record) : undefined
  return [
    ...(consent ? [describe(consent.type, 0n, { assetId: consent.assetId })] : []),
    ...(change < 0n ? [{ ...describe('OUT', -change, details), ...sides }] : []),
    ...(change > 0n
      ? [{ ...describe(coins.length > 0 ? 'IN' : 'REWARD', change, details), ...sides }]
      : []),
    ...tokens,
    // Left out where one of the others carries the fee already.
    ...(isSender ? [describe('FEES', 0n)] : []),
  ]
}

const flatten = (record: TransactionRecord): TransactionRecord[] => [
  record,
  ...(record['inner-txns'] ?? []).flatMap(flatten),
]

function describeTransaction(record: ListedTransaction): Pick<ChainOperation, 'id' | 'tx'> {
  const { id, sender, fee: fees, 'confirmed-round': height, 'round-time': seconds } = record
  const time = new Date(seconds * 1000)
  const block = { height, hash: '', time }
  return {
    id,
    tx: { hash: id, block, fees, feesPayer: sender, date: time, failed: false },
  }
}

function listMoves(record: TransactionRecord): Move[] {
  const { id, sender, fee } = record
  const payment = record['payment-transaction']
  const transfer = record['asset-transfer-transaction']
  const moves: Move[] = []
  const move = (from: string, to?: string | null, amount?: bigint | null, asset?: bigint) =>
    moves.push({
      from,
      to: to ?? '',
      amount: amount ?? 0n,
      ...(asset !== undefined && { assetId: String(asset) }),
    })
  // Whoever sends the outer transaction pays its fee, which is not counted here.
  if (!id) move(sender, '', fee)
  if (payment) {
    move(sender, payment.receiver, payment.amount)
    move(sender, payment['close-remainder-to'], payment['close-amount'])
  }
  if (transfer) {
    const holder = transfer.sender || sender
    move(holder, transfer.receiver, transfer.amount, transfer['asset-id'])
    move(holder, transfer['close-to'], transfer['close-amount'], transfer['asset-id'])
  }
  return moves.filter(({ amount }) => amount > 0n)
}

function sumRewards(address: string, record: TransactionRecord): bigint {
  const { receiver, 'close-remainder-to': heir } = record['payment-transaction'] ?? {}
  if (record.sender === address) return record['sender-rewards'] ?? 0n
  const received = receiver === address ? (record['receiver-rewards'] ?? 0n) : 0n
  return heir === address ? received + (record['close-rewards'] ?? 0n) : received
}

const sumMoves = (address: string, moves: Move[]): bigint =>
  moves.reduce((sum, { from, amount }) => (from === address ? sum - amount : sum + amount), 0n)

const abs = (value: bigint): bigint => (value < 0n ? -value : value)

const listSides = (moves: Move[]) => ({
  senders: [...new Set(moves.map(({ from }) => from))],
  recipients: [...new Set(moves.flatMap(({ to }) => to || []))],
})

function listRecipients(record: TransactionRecord): string[] {
  const { receiver } = record['payment-transaction'] ?? record['asset-transfer-transaction'] ?? {}
  return receiver ? [receiver] : []
}

/** From then on, the account can receive the asset, or no longer. */
function findConsent(
  record: TransactionRecord,
): { type: 'OPT_IN' | 'OPT_OUT'; assetId: string } | undefined {
  const transfer = record['asset-transfer-transaction']
  if (!transfer || transfer.sender) return undefined
  const assetId = String(transfer['asset-id'])
  if (transfer['close-to']) return { type: 'OPT_OUT', assetId }
  const isOwn = transfer.receiver === record.sender && transfer.amount === 0n
  return isOwn ? { type: 'OPT_IN', assetId } : undefined
}

/** Contracts also write bytes there that mean nothing to people. */
function readMemo(note: string | null | undefined): string | undefined {
  try {
    const text = new TextDecoder('utf-8', { fatal: true }).decode(base64.decode(note ?? ''))
    return /^[^\p{Cc}]+$/u.test(text) ? text : undefined
  } catch {
    return undefined
  }
}
