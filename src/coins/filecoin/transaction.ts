import type { BigNumber } from '#core/amounts/big-number.ts'
import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'

export type FilecoinTransaction = GenericTransaction & {
  /** The most that a unit of gas may cost, and what of it goes to the miner. */
  gasFeeCap?: BigNumber | null
  gasPremium?: BigNumber | null
  gasLimit?: BigNumber | null
}

export const filecoinTransactionModule = createTransactionModule<FilecoinTransaction>('filecoin', {
  amounts: ['fees', 'gasFeeCap', 'gasPremium', 'gasLimit'],
})
