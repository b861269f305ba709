import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { askCanister, unwrap } from '../node/ask-canister.ts'
import { getTransactions } from '../node/canisters.ts'
import { hashTransaction, type LedgerTransaction } from './ledger-transaction.ts'

export type LedgerEntry = { id: bigint; transaction: LedgerTransaction }

type Answer =
  | { Ok: { oldest_tx_id: [] | [bigint]; transactions: LedgerEntry[] } }
  | { Err: { message: string } }

const PAGE_SIZE = 100

/** The newest first; `start` is the last one of the page before. */
export async function fetchTransactions(
  context: CoinApiContext,
  address: string,
  start?: string,
  limit = PAGE_SIZE,
): Promise<{ entries: LedgerEntry[]; next?: string }> {
  const answer = await askCanister<Answer>(context, getTransactions, {
    account_identifier: address.toLowerCase(),
    max_results: BigInt(limit),
    start: start ? [BigInt(start)] : [],
  })
  if ('Err' in answer) throw new Error(`The index refused the query: ${answer.Err.message}`)
  const { transactions: entries, oldest_tx_id } = answer.Ok
  const last = entries.at(-1)?.id
  const isEnd = last === undefined || last === unwrap(oldest_tx_id)
  return { entries, ...(!isEnd && { next: String(last) }) }
}

export async function listOperations(
  context: CoinApiContext,
  address: string,
  { minHeight, cursor, limit, order }: PageOptions,
): Promise<Page<ChainOperation>> {
  if (order === 'asc') throw new Error('ascending order is not supported')
  const { entries, next } = await fetchTransactions(context, address, cursor, limit)
  const wanted = entries.filter(({ id }) => id >= minHeight)
  return {
    items: wanted.flatMap(entry => toChainOperation(entry, address.toLowerCase()) ?? []),
    ...(next && wanted.length === entries.length && { next }),
  }
}

/** Each transaction has a block of its own. */
export function toChainOperation(
  { id, transaction }: LedgerEntry,
  address: string,
): ChainOperation | undefined {
  const { memo, timestamp, created_at_time } = transaction
  const movement = describeMovement(transaction, address)
  if (!movement) return undefined
  const nanoseconds = (unwrap(timestamp) ?? unwrap(created_at_time))?.timestamp_nanos ?? 0n
  const date = new Date(Number(nanoseconds / 1_000_000n))
  const { fee, ...rest } = movement
  return {
    ...rest,
    id: String(id),
    asset: { type: 'native' },
    tx: {
      hash: hashTransaction(transaction),
      block: { height: Number(id), hash: '', time: date },
      fees: fee,
      date,
      failed: false,
    },
    ...(memo > 0n && { details: { memo: String(memo) } }),
  }
}

type Movement = Pick<ChainOperation, 'type' | 'value' | 'senders' | 'recipients'> & { fee: bigint }

function describeMovement({ operation }: LedgerTransaction, address: string): Movement | undefined {
  if ('Transfer' in operation) {
    const { from, to, amount, fee } = operation.Transfer
    const parts = { senders: [from], recipients: [to], fee: fee.e8s }
    if (from === address) return { ...parts, type: 'OUT', value: to === address ? 0n : amount.e8s }
    // What the account only carries out for others is listed, too.
    return to === address ? { ...parts, type: 'IN', value: amount.e8s } : undefined
  }
  if ('Mint' in operation) {
    const { to, amount } = operation.Mint
    return { type: 'IN', value: amount.e8s, senders: [], recipients: [to], fee: 0n }
  }
  if ('Burn' in operation) {
    const { from, amount } = operation.Burn
    return { type: 'OUT', value: amount.e8s, senders: [from], recipients: [], fee: 0n }
  }
  // Others may spend for the account from then on. The spender's approvals are listed, too.
  const { from, spender, fee } = operation.Approve
  if (from !== address) return undefined
  return { type: 'FEES', value: 0n, senders: [from], recipients: [spender], fee: fee.e8s }
}
