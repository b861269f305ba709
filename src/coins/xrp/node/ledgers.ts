import type { Block, BlockTransaction, CoinApiContext } from '#core/model/coin-api.ts'
import { askNode } from './ask-node.ts'
import {
  API_VERSION,
  getFeesPayer,
  hasFailed,
  type LedgerTransaction,
  listBalanceChanges,
  listCreatedObjects,
} from './ledger-transaction.ts'

type LedgerAnswer = {
  ledger_index: number
  ledger: {
    ledger_hash: string
    parent_hash: string
    close_time_iso: string
    transactions?: LedgerTransaction[]
  }
}

/** "validated" is the newest ledger that can no longer change. */
export async function getLedger(
  context: CoinApiContext,
  index: number | 'validated',
  { withTransactions = false } = {},
): Promise<Block> {
  if (index !== 'validated' && index <= 0) {
    return { info: { height: index, hash: '', time: new Date(0) }, transactions: [] }
  }
  const { ledger_index: height, ledger } = await askNode<LedgerAnswer>(context, 'ledger', {
    api_version: API_VERSION,
    ledger_index: index,
    ...(withTransactions && { transactions: true, expand: true }),
  })
  return {
    info: {
      height,
      hash: ledger.ledger_hash,
      time: new Date(ledger.close_time_iso),
      parent: { height: height - 1, hash: ledger.parent_hash },
    },
    transactions: (ledger.transactions ?? []).map(toBlockTransaction),
  }
}

const asset = { type: 'native' }

function toBlockTransaction(transaction: LedgerTransaction): BlockTransaction {
  const { hash, tx_json } = transaction
  const transfers = listBalanceChanges(transaction)
    .filter(({ amount }) => amount !== 0n)
    .map(({ account, amount }) => ({ type: 'transfer', address: account, asset, amount }))
  const others = listCreatedObjects(transaction).map(fields => {
    return { ...fields, type: 'other', address: tx_json.Account, asset }
  })
  const failed = hasFailed(transaction)
  return {
    hash,
    failed,
    fees: BigInt(tx_json.Fee),
    feesPayer: getFeesPayer(transaction),
    operations: failed ? [] : [...transfers, ...others],
    details: tx_json,
  }
}
