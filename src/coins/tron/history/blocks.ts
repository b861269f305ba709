import { z } from 'zod'
import { TRANSFER_TOPIC } from '#core/encoding/contract-call.ts'
import { listTransfer } from '#core/generic-bridge/block-operations.ts'
import type {
  Block,
  BlockOperation,
  BlockTransaction,
  ChainOperation,
  CoinApiContext,
} from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { readRecords } from '#core/network/read-records.ts'
import { toTronAddress } from '../address.ts'
import { postToNode } from '../node/ask-node.ts'
import { fetchWholeBlock } from '../node/blocks.ts'
import { toChainOperations } from './chain-operations.ts'
import { receipt, type TransactionRecord, transactionRecord } from './node-records.ts'

const blockReceipt = receipt.extend({
  id: z.string(),
  fee: exactNumber.nullish(),
  /** What contracts have announced. */
  log: z
    .array(
      z.object({
        address: z.string(),
        topics: z.array(z.string()).nullish(),
        data: z.string().nullish(),
      }),
    )
    .nullish(),
})
type BlockReceipt = z.infer<typeof blockReceipt>

/** What the transactions of one block moved, tokens included. */
export async function getBlock(context: CoinApiContext, height: number): Promise<Block> {
  if (!Number.isSafeInteger(height) || height < 0) {
    throw new Error(`getBlock: height must be a whole number, got ${height}`)
  }
  const path = '/wallet/gettransactioninfobyblocknum'
  const [{ info, transactions }, answer] = await Promise.all([
    fetchWholeBlock(context, height),
    postToNode(context, path, { num: height }),
  ])
  const receipts = new Map(
    z
      .array(blockReceipt)
      .parse(answer)
      .map(one => [one.id, one]),
  )
  const place = { blockNumber: info.height, block_timestamp: Number(info.time) }
  return {
    info,
    transactions: await readRecords('tron', transactions, record => {
      const transaction = transactionRecord.parse({ ...(record as object), ...place })
      return [toBlockTransaction(transaction, receipts.get(transaction.txID))]
    }),
  }
}

function toBlockTransaction(
  record: TransactionRecord,
  found: BlockReceipt | undefined,
): BlockTransaction {
  const [contract] = record.raw_data.contract
  const owner = toTronAddress(contract?.parameter.value.owner_address ?? '')
  const operations = toChainOperations(owner, record, found)
  const failed = operations.some(({ tx }) => tx.failed)
  const moves = operations.filter(({ type }) => type !== 'FEES' && type !== 'IN')
  const tokens = (found?.log ?? []).flatMap(listTokenTransfer)
  return {
    hash: record.txID,
    failed,
    fees: found?.fee ?? 0n,
    feesPayer: owner,
    operations: failed ? [] : [...moves.flatMap(move => toBlockOperations(move, owner)), ...tokens],
  }
}

function toBlockOperations(operation: ChainOperation, owner: string): BlockOperation[] {
  const { type, value, asset, recipients, details } = operation
  if (type === 'OUT') return listTransfer(owner, recipients[0] ?? '', asset, value)
  return [{ ...details, type: 'other', operationType: type, address: owner, asset, amount: value }]
}

function listTokenTransfer({
  address,
  topics,
  data,
}: NonNullable<BlockReceipt['log']>[number]): BlockOperation[] {
  const [kind, from, to, ...others] = topics ?? []
  if (`0x${kind}` !== TRANSFER_TOPIC || !from || !to || others.length > 0 || data?.length !== 64)
    return []
  const read = (word: string) => toTronAddress(`41${word.slice(-40)}`)
  const asset = { type: 'trc20', assetReference: read(address) }
  return listTransfer(read(from), read(to), asset, BigInt(`0x${data}`))
}
