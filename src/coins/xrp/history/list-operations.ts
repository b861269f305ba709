import { z } from 'zod'
import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { readRecords } from '#core/network/read-records.ts'
import { askAboutAccount } from '../node/ask-node.ts'
import {
  API_VERSION,
  getFeesPayer,
  hasFailed,
  ledgerTransaction,
  listBalanceChanges,
} from '../node/ledger-transaction.ts'
import { fetchNetworkInfo } from '../node/network-info.ts'

const accountTransaction = ledgerTransaction.extend({
  ledger_index: z.number(),
  ledger_hash: z.string(),
  close_time_iso: z.string(),
})
export type AccountTransaction = z.infer<typeof accountTransaction>

/** A single record of another form must not hide the others. */
const page = z.object({ transactions: z.array(z.unknown()), marker: z.unknown().optional() })

export async function listTransactionsPage(
  context: CoinApiContext,
  address: string,
  { limit, minHeight, cursor, order }: PageOptions,
): Promise<Page<ChainOperation>> {
  const answer = await askAboutAccount(context, 'account_tx', {
    api_version: API_VERSION,
    account: address,
    limit,
    ledger_index_min: await findFirstLedger(context, minHeight),
    ...(order === 'asc' && { forward: true }),
    ...(cursor && { marker: JSON.parse(cursor) }),
  })
  if (!answer) return { items: [] }
  const { transactions, marker } = page.parse(answer)
  return {
    items: await readRecords('xrp', transactions, transaction =>
      toChainOperations(address, accountTransaction.parse(transaction)),
    ),
    next: marker ? JSON.stringify(marker) : undefined,
  }
}

/** The node refuses ledgers that it does not have. */
async function findFirstLedger(context: CoinApiContext, minHeight: number) {
  const { oldestLedger = 0, newestLedger = -1 } = await fetchNetworkInfo(context)
  return minHeight <= newestLedger ? Math.max(minHeight, oldestLedger) : undefined
}

/** What the account itself gained or lost, whatever kind of transaction caused it. */
export function toChainOperations(
  address: string,
  transaction: AccountTransaction,
): ChainOperation[] {
  const { hash, tx_json, ledger_index, ledger_hash, close_time_iso } = transaction
  const amount =
    listBalanceChanges(transaction).find(({ account }) => account === address)?.amount ?? 0n
  const tag = tx_json.DestinationTag ?? undefined
  const feesPayer = getFeesPayer(transaction)
  const date = new Date(close_time_iso)
  const operation: Omit<ChainOperation, 'id' | 'type' | 'value'> = {
    senders: [tx_json.Account],
    recipients: tx_json.Destination ? [tx_json.Destination] : [],
    asset: { type: 'native' },
    tx: {
      hash,
      block: { height: ledger_index, hash: ledger_hash, time: date },
      fees: BigInt(tx_json.Fee),
      feesPayer,
      date,
      failed: hasFailed(transaction),
    },
    details: {
      sequence: tx_json.Sequence,
      ...(tag !== undefined && { memo: String(tag) }),
    },
  }
  const operations: ChainOperation[] = []
  if (amount > 0n) operations.push({ ...operation, id: `${hash}-IN`, type: 'IN', value: amount })
  if (amount < 0n) operations.push({ ...operation, id: `${hash}-OUT`, type: 'OUT', value: -amount })
  // An outgoing payment carries its fee; whatever else the account has sent cost it nothing but that.
  if (amount >= 0n && feesPayer === address) {
    operations.push({ ...operation, id: `${hash}-FEES`, type: 'FEES', value: 0n })
  }
  return operations
}
