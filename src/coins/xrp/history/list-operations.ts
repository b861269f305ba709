import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { askAboutAccount } from '../node/ask-node.ts'
import {
  API_VERSION,
  getFeesPayer,
  hasFailed,
  type LedgerTransaction,
  listBalanceChanges,
} from '../node/ledger-transaction.ts'
import { fetchNetworkInfo } from '../node/network-info.ts'

export type AccountTransaction = LedgerTransaction & {
  ledger_index: number
  ledger_hash: string
  close_time_iso: string
}
type AccountTransactions = { transactions: AccountTransaction[]; marker?: unknown }

export async function listTransactionsPage(
  context: CoinApiContext,
  address: string,
  { limit, minHeight, cursor, order }: PageOptions,
): Promise<Page<ChainOperation>> {
  const answer = await askAboutAccount<AccountTransactions>(context, 'account_tx', {
    api_version: API_VERSION,
    account: address,
    limit,
    ledger_index_min: await findFirstLedger(context, minHeight),
    ...(order === 'asc' && { forward: true }),
    ...(cursor && { marker: JSON.parse(cursor) }),
  })
  const { transactions = [], marker } = answer ?? {}
  return {
    items: transactions.flatMap(transaction => toChainOperations(address, transaction)),
    next: marker ? JSON.stringify(marker) : undefined,
  }
}

/** The node refuses ledgers that it does not have. */
async function findFirstLedger(context: CoinApiContext, minHeight: number) {
  const { oldestLedger = 0, newestLedger = 0 } = await fetchNetworkInfo(context)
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
      ...(tx_json.DestinationTag !== undefined && { memo: String(tx_json.DestinationTag) }),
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
