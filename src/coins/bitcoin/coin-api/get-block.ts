import type { Block, BlockTransaction, CoinApiContext } from '#core/model/coin-api.ts'
import { getExplorer } from '../explorer/currency-explorer.ts'
import type { ExplorerTransaction } from '../explorer/explorer-protocol.ts'
import { listAddresses, sumOf } from '../explorer/transaction-totals.ts'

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
export function summariseTransaction({
  id,
  fees,
  inputs,
  outputs,
}: ExplorerTransaction): BlockTransaction {
  const payers = listAddresses(inputs)
  const amounts = new Map<string, bigint>()
  const add = (address: string, amount: bigint) =>
    amounts.set(address, (amounts.get(address) ?? 0n) + amount)
  const at = (address: string) => (end: { address?: string }) => end.address === address

  const spent = payers.map(address => sumOf(inputs.filter(at(address))))
  const shares = shareFee(BigInt(fees), spent)
  for (const [index, address] of payers.entries())
    add(address, (shares[index] ?? 0n) - (spent[index] ?? 0n))
  for (const address of listAddresses(outputs)) add(address, sumOf(outputs.filter(at(address))))
  const moved = [...amounts].filter(([, amount]) => amount !== 0n)
  return {
    ...{ hash: id, failed: false, fees: BigInt(fees) },
    operations: moved.map(([address, amount]) => ({
      ...{ type: 'transfer', address, asset: { type: 'native' }, amount },
    })),
    ...(payers.length === 1 && { feesPayer: payers[0] }),
  }
}

/** By what each has spent. The one that spent most also bears what cannot be divided. */
function shareFee(fee: bigint, spent: bigint[]): bigint[] {
  const total = spent.reduce((sum, amount) => sum + amount, 0n)
  if (total === 0n) return spent
  const shares = spent.map(amount => (fee * amount) / total)
  const rest = shares.reduce((left, share) => left - share, fee)
  const largest = spent.indexOf(spent.reduce((most, amount) => (amount > most ? amount : most)))
  return shares.map((share, index) => (index === largest ? share + rest : share))
}
