import { listUnspentOutputs } from '../../engine/wallet-transactions.ts'
import type { XpubEngine } from '../../engine/xpub-engine.ts'
import { toInputKey } from '../../model/operation-extra.ts'
import type { ExcludedUtxo } from '../../model/transaction.ts'
import type { BitcoinOutput } from '../../model/transaction-ends.ts'

export function listSpendableUtxos(engine: XpubEngine, excluded: ExcludedUtxo[]): BitcoinOutput[] {
  const keys = new Set(excluded.map(toInputKey))
  return listUnspentOutputs(engine).filter(utxo => !keys.has(toInputKey(utxo)))
}
