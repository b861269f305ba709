import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import type { Block, BlockInfo, BlockTransaction } from '#core/model/coin-api.ts'
import { getContractInteractionInfo } from '../../calldata.ts'
import type { OpenChain } from '../../coin-api.ts'
import { RpcMethodUnsupportedError } from '../../errors.ts'
import type { NodeBlock, NodeBlockTransaction, NodeReceipt } from '../../node/node-api.ts'
import { readInternalTransfers } from './internal-transfers.ts'
import { adjustZkSyncTransfers, buildTransferOperations, type Transfer } from './transfers.ts'

type Transaction = Omit<BlockTransaction, 'operations'> & { operations: Transfer[] }

/** Everything that one block moved. */
export async function getEvmBlock(chain: OpenChain, height: number): Promise<Block> {
  const block = await chain.node.getBlockByHeight(height, true)
  const hashes = block.transactionHashes ?? block.transactions?.map(({ hash }) => hash) ?? []
  if (hashes.length === 0) return { info: describeBlock(block), transactions: [] }
  const [transactions, internal] = await Promise.all([
    readTransactions(chain, block, hashes),
    readInternalTransfers(chain, height),
  ])
  return {
    info: describeBlock(block),
    transactions: transactions.map(transaction =>
      addInternalTransfers(transaction, internal.get(transaction.hash) ?? []),
    ),
  }
}

export function describeBlock({ height, hash, timestamp, parentHash }: NodeBlock): BlockInfo {
  const hasParent = height > 0 && parentHash && !/^0x0*$/.test(parentHash)
  return {
    height,
    hash,
    time: new Date(timestamp),
    ...(hasParent && { parent: { height: height - 1, hash: parentHash } }),
  }
}

async function readTransactions(
  chain: OpenChain,
  { height, transactions }: NodeBlock,
  hashes: string[],
): Promise<Transaction[]> {
  const found =
    transactions && (await buildBlockTransactionsFromReceipts(chain, height, transactions))
  return (
    found ?? mapWithConcurrencyLimit(10, hashes, hash => buildBlockTransactionFromNode(chain, hash))
  )
}

/** All at once, where the node can; nothing where it cannot. */
async function buildBlockTransactionsFromReceipts(
  chain: OpenChain,
  height: number,
  transactions: NodeBlockTransaction[],
): Promise<Transaction[] | undefined> {
  const { node, config, logger } = chain
  if (!node.getBlockReceipts) return undefined
  try {
    const receipts = await node.getBlockReceipts(height)
    const byHash = new Map(receipts.map(receipt => [receipt.hash, receipt]))
    if (!transactions.every(({ hash }) => byHash.has(hash))) return undefined
    return transactions.map(sent => {
      const receipt = byHash.get(sent.hash) as NodeReceipt
      return describeTransaction(chain, {
        ...sent,
        ...receipt,
        gasPrice: receipt.gasPrice || sent.gasPrice,
      })
    })
  } catch (error) {
    if (!(error instanceof RpcMethodUnsupportedError)) throw error
    const details = { currency: config.name, height, error: error.rawError }
    logger('warn', 'EVM getBlock fallback: eth_getBlockReceipts unsupported', details)
    return undefined
  }
}

async function buildBlockTransactionFromNode(chain: OpenChain, hash: string): Promise<Transaction> {
  return describeTransaction(chain, await chain.node.getTransaction(hash))
}

function describeTransaction(
  { config, logger }: OpenChain,
  transaction: NodeReceipt & NodeBlockTransaction,
): Transaction {
  const { hash, status, gasUsed, gasPrice, l1Fee = 0n, type } = transaction
  const { from, to, input, gasLimit, nonce, contractAddress } = transaction
  const hasFailed = status === 0
  // What a failed transaction carried stayed where it was.
  const moved = hasFailed ? { ...transaction, value: 0n } : transaction
  const transfers = buildTransferOperations(moved, logger)
  return {
    hash,
    failed: hasFailed,
    operations: adjustZkSyncTransfers(config.chainId, transfers, type),
    fees: gasUsed * gasPrice + l1Fee,
    feesPayer: from,
    details: {
      gasPrice,
      gasLimit,
      nonce,
      ...getContractInteractionInfo(to, input, logger, contractAddress),
    },
  }
}

function addInternalTransfers(transaction: Transaction, internal: Transfer[]): Transaction {
  const { failed, operations } = transaction
  if (failed || internal.length === 0) return transaction
  const own = new Set(operations.filter(({ asset }) => asset.type === 'native').map(toKey))
  return {
    ...transaction,
    operations: [...operations, ...internal.filter(entry => !own.has(toKey(entry)))],
  }
}

function toKey({ address, peer, amount }: Transfer): string {
  return [address, peer, amount].join(' ')
}
