import type { Operation } from '#core/model/operation.ts'
import type { Coin } from '#core/model/send-features.ts'
import { indexByHash } from '#core/operations/merge-operations.ts'
import type { BitcoinAccount } from '../account.ts'
import { cryptoFactory } from '../address/currency-codec.ts'
import { isCoinbaseInput } from '../engine/filter-operations.ts'
import { type BitcoinOperationExtra, toInputKey } from '../operation-extra.ts'
import type { ExcludedUtxo } from '../transaction.ts'
import type { BitcoinOutput } from '../transaction-ends.ts'

/** Another payment from these would take the place of the first, or never get into a block. */
export const listTakenUtxos = (account: BitcoinAccount): ExcludedUtxo[] => [
  ...listSpentUtxos(account),
  ...listImmatureUtxos(account),
]

/** Since the last sync, or lost with payments that others have replaced. */
function listSpentUtxos({ bitcoinResources, pendingOperations }: BitcoinAccount): ExcludedUtxo[] {
  const spent = pendingOperations.flatMap(
    ({ extra }) => (extra as BitcoinOperationExtra | undefined)?.inputRefs ?? [],
  )
  const replaced = pendingOperations.map(({ transactionRaw }) => transactionRaw?.replaceTxId)
  const isLost = ({ hash, blockHeight }: BitcoinOutput) => !blockHeight && replaced.includes(hash)
  return [...spent, ...(bitcoinResources?.utxos.filter(isLost) ?? [])]
}

/** What was mined too lately to be spent. */
function listImmatureUtxos(account: BitcoinAccount): BitcoinOutput[] {
  const { bitcoinResources, blockHeight, currency } = account
  const { coinbaseMaturity = 100 } = cryptoFactory(currency.id).network
  const highest = Math.max(0, blockHeight + 1 - coinbaseMaturity)
  const operations = indexByHash(account.operations)
  const isMined = ({ extra }: Operation) =>
    (extra as BitcoinOperationExtra | undefined)?.inputs?.some(isCoinbaseInput)
  return (bitcoinResources?.utxos ?? []).filter(
    utxo => (utxo.blockHeight ?? 0) > highest && operations.get(utxo.hash)?.some(isMined),
  )
}

/** Why a coin cannot be spent, or is not safe yet. */
export function createCoinStates(account: BitcoinAccount): (utxo: BitcoinOutput) => Coin['state'] {
  const spent = new Set(listSpentUtxos(account).map(toInputKey))
  const immature = new Set(listImmatureUtxos(account).map(toInputKey))
  return utxo => {
    const key = toInputKey(utxo)
    if (immature.has(key)) return 'immature'
    if (spent.has(key)) return 'spent'
    return utxo.blockHeight === undefined ? 'unconfirmed' : undefined
  }
}
