import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { TransactionModule } from '#core/model/coin-module-descriptor.ts'

/** Its accounts only hold: nothing is sent from them. */
export const hypercoreTransactionModule: TransactionModule = {
  ...createTransactionModule('hypercore', { amounts: ['fees'], others: ['mode'] }),
  formatTransaction: () => 'HyperCore transaction (no send flow)',
}
