import type {
  Block,
  BlockOperation,
  BlockTransaction,
  CoinApiContext,
} from '#core/model/coin-api.ts'
import { askSuiNode } from '../node/sui-node.ts'
import type { SuiTransactionRecord } from '../node/transaction-record.ts'
import { toAsset } from './balances.ts'
import { listMovements, type Movement } from './movements.ts'

export async function getBlock(context: CoinApiContext, height: number): Promise<Block> {
  const { info, transactions } = await askSuiNode(context, node => node.getBlock(height))
  return { info, transactions: transactions.map(blockListingFromTransaction) }
}

function blockListingFromTransaction(record: SuiTransactionRecord): BlockTransaction {
  const movements = listMovements(record)
  return {
    hash: record.digest,
    failed: record.failure !== undefined,
    operations: movements.map(movement => toBlockOperation(record, movement, movements)),
    fees: record.fee,
    ...(record.gasOwner && { feesPayer: record.gasOwner }),
    ...(record.systemName && { details: { systemTransaction: record.systemName } }),
  }
}

function toBlockOperation(
  { sender }: SuiTransactionRecord,
  { type, address, coinType, amount }: Movement,
  all: Movement[],
): BlockOperation {
  const asset = toAsset(coinType)
  if (type === 'DELEGATE' || type === 'UNDELEGATE') {
    return { type: 'other', operationType: type, address, asset, stakedAmount: amount }
  }
  const recipient = all.find(one => one.coinType === coinType && one.amount > 0n)?.address
  const peer = type === 'IN' ? sender : recipient
  return { type: 'transfer', address, asset, amount, ...(peer && { peer }) }
}
