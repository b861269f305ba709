import { groupBy } from '#core/collections/group-by.ts'
import { listTransfer } from '#core/generic-bridge/block-operations.ts'
import type {
  Block,
  BlockOperation,
  BlockTransaction,
  CoinApiContext,
} from '#core/model/coin-api.ts'
import { type Activity, getBlockInfo, listBlockActivity } from '../node/ask-indexer.ts'
import { addCosts, describe } from './chain-operations.ts'

/** What accounts and their contracts did with the chain's own coin. */
export async function getBlock(context: CoinApiContext, height: number): Promise<Block> {
  const info = await getBlockInfo(context, height)
  const groups = groupBy(await listBlockActivity(context, height), ({ hash }) => hash)
  return { info, transactions: [...groups.values()].map(toBlockTransaction) }
}

function toBlockTransaction(parts: Activity[]): BlockTransaction {
  const [{ hash, sender, initiator }] = parts as [Activity, ...Activity[]]
  const failed = parts.some(({ status }) => status !== 'applied')
  return {
    hash,
    failed,
    fees: parts.reduce(addCosts, 0n),
    feesPayer: (initiator ?? sender).address,
    operations: failed ? [] : parts.flatMap(toBlockOperations),
  }
}

const asset = { type: 'native' }

function toBlockOperations(part: Activity): BlockOperation[] {
  const { address } = part.sender
  const { type, value, recipient: peer } = describe(address, part)
  if (type !== 'OUT') {
    const other = { type: 'other', operationType: type, address, asset, amount: value }
    return [{ ...other, ...(peer && { peer }) }]
  }
  return peer && value > 0n ? listTransfer(address, peer, asset, value) : []
}
