import { listTransfer } from '#core/generic-bridge/block-operations.ts'
import type {
  Block,
  BlockOperation,
  BlockTransaction,
  ChainOperation,
} from '#core/model/coin-api.ts'
import { fetchStacksBlock, fetchTransactionsOfBlock } from '../node/ask-indexer.ts'
import type { IndexerTransaction } from '../node/records.ts'
import { getFeesPayer, toChainOperations } from './chain-operations.ts'
import { createTokenIds, type FindTokenId } from './token-ids.ts'

/** What the transactions of one block moved, tokens included. */
export async function getStacksBlock(height: number): Promise<Block> {
  const [info, found] = await Promise.all([
    fetchStacksBlock(height),
    fetchTransactionsOfBlock(height),
  ])
  const findTokenId = createTokenIds()
  const transactions: BlockTransaction[] = []
  for (const tx of found) transactions.push(await toBlockTransaction(tx, findTokenId))
  return { info, transactions }
}

/** As its sender sees it: a block does not tell what contracts paid to others. */
async function toBlockTransaction(
  tx: IndexerTransaction,
  findTokenId: FindTokenId,
): Promise<BlockTransaction> {
  const { sender_address: sender, fee_rate: fees } = tx
  const feesPayer = getFeesPayer(tx)
  const entry = { tx, stx_sent: feesPayer === sender ? fees : 0n, stx_received: 0n }
  const operations = await toChainOperations(entry, sender, findTokenId)
  const failed = tx.tx_status !== 'success'
  return {
    hash: tx.tx_id,
    failed,
    fees,
    feesPayer,
    operations: failed ? [] : operations.flatMap(operation => toBlockOperations(operation, sender)),
  }
}

/** The sum of a batch payment names no recipient; its parts do. */
function toBlockOperations(operation: ChainOperation, address: string): BlockOperation[] {
  const { type, value: amount, asset, recipients, details } = operation
  if (type === 'IN') return []
  if (type === 'OUT') return recipients.flatMap(to => listTransfer(address, to, asset, amount))
  return [{ ...details, type: 'other', operationType: type, address, asset, amount }]
}
