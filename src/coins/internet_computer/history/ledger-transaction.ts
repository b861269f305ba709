import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { encode } from 'cborg'

type Tokens = { e8s: bigint }
type Time = { timestamp_nanos: bigint }

export type LedgerTransfer = { from: string; to: string; amount: Tokens; fee: Tokens }

export type LedgerTransaction = {
  memo: bigint
  timestamp: [] | [Time]
  created_at_time: [] | [Time]
  operation:
    | { Transfer: LedgerTransfer }
    | { Mint: Pick<LedgerTransfer, 'to' | 'amount'> }
    | { Burn: Pick<LedgerTransfer, 'from' | 'amount'> }
    | { Approve: Pick<LedgerTransfer, 'from' | 'fee'> & { spender: string } }
}

/** CBOR as the ledger writes it: the fields of its records are numbered. */
const numbered = (...fields: unknown[]) => new Map(fields.map((field, index) => [index, field]))
const only = (index: number, value: unknown) => new Map([[index, value]])

const hash = (operation: Map<number, unknown>, memo: bigint, time: bigint): string =>
  bytesToHex(sha256(encode(numbered(operation, memo, numbered(time)))))

/** The name that the ledger gives a transfer. */
export const hashTransfer = (
  { from, to, amount, fee }: LedgerTransfer,
  memo: bigint,
  createdAt: bigint,
): string =>
  hash(only(2, numbered(from, to, numbered(amount.e8s), numbered(fee.e8s))), memo, createdAt)

export function hashTransaction(transaction: LedgerTransaction): string {
  const { operation, memo, created_at_time, timestamp } = transaction
  const time = (created_at_time[0] ?? timestamp[0])?.timestamp_nanos ?? 0n
  if ('Transfer' in operation) return hashTransfer(operation.Transfer, memo, time)
  if ('Mint' in operation) {
    const { to, amount } = operation.Mint
    return hash(only(1, numbered(to, numbered(amount.e8s))), memo, time)
  }
  if ('Burn' in operation) {
    const { from, amount } = operation.Burn
    return hash(only(0, numbered(from, numbered(amount.e8s))), memo, time)
  }
  const { from, spender, fee } = operation.Approve
  return hash(only(3, numbered(from, spender, numbered(fee.e8s))), memo, time)
}
