import type { Block, BlockTransaction, CoinApiContext } from '#core/model/coin-api.ts'
import { getExplorer } from '../node/currency-explorer.ts'
import type { ExplorerTransaction } from '../node/explorer-protocol.ts'

export async function getBlock({ currencyId }: CoinApiContext, height: number): Promise<Block> {
  const explorer = getExplorer(currencyId)
  const block = await explorer.getBlockByHeight(height)
  if (!block) throw new Error(`The chain has no block ${height}`)
  const transactions: BlockTransaction[] = []
  for await (const page of explorer.getBlockTransactions(height))
    transactions.push(...page.map(summariseTransaction))
  return { info: { ...block, time: new Date(block.time) }, transactions }
}

/** What a transaction moved for each address, without the fee. */
export function summariseTransaction(transaction: ExplorerTransaction): BlockTransaction {
  const fees = BigInt(transaction.fees)
  const spent = sumByAddress(transaction.inputs)
  const received = sumByAddress(transaction.outputs)
  const payers = [...spent.keys()]
  const shares = shareFee(fees, [...spent.values()])
  const operations = [...new Set([...payers, ...received.keys()])].map(address => {
    const gain = (received.get(address) ?? 0n) - (spent.get(address) ?? 0n)
    const amount = gain + (shares[payers.indexOf(address)] ?? 0n)
    return { type: 'transfer', address, asset: { type: 'native' }, amount }
  })
  return {
    hash: transaction.id,
    failed: false,
    fees,
    operations: operations.filter(({ amount }) => amount !== 0n),
    ...(payers.length === 1 && { feesPayer: payers[0] }),
  }
}

function sumByAddress(ends: { address?: string; value?: string }[]): Map<string, bigint> {
  const sums = new Map<string, bigint>()
  for (const { address, value = '0' } of ends)
    if (address) sums.set(address, (sums.get(address) ?? 0n) + BigInt(value))
  return sums
}

/** By what each has spent. The one that spent most also bears what cannot be divided. */
function shareFee(fee: bigint, spent: bigint[]): bigint[] {
  const total = spent.reduce((sum, amount) => sum + amount, 0n)
  if (total === 0n) return []
  const shares = spent.map(amount => (fee * amount) / total)
  const rest = shares.reduce((left, share) => left - share, fee)
  const largest = spent.findIndex(amount => spent.every(other => other <= amount))
  return shares.map((share, index) => (index === largest ? share + rest : share))
}
