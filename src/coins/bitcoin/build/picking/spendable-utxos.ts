import { listUnspentOutputs } from '../../engine/wallet-transactions.ts'
import type { XpubEngine } from '../../engine/xpub-engine.ts'
import { toInputKey } from '../../operation-extra.ts'
import type { ExcludedUtxo } from '../../transaction.ts'
import type { BitcoinOutput } from '../../transaction-ends.ts'

export function listSpendableUtxos(engine: XpubEngine, excluded: ExcludedUtxo[]): BitcoinOutput[] {
  const keys = new Set(excluded.map(toInputKey))
  return listUnspentOutputs(engine).filter(utxo => !keys.has(toInputKey(utxo)))
}
