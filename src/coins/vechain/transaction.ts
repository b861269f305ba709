import type { BigNumber } from '#core/amounts/big-number.ts'
import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'

export type VechainTransaction = GenericTransaction & {
  /** The most that it may use. 0 when the network refused to try it. */
  gas?: BigNumber | null
  /** By how many parts of 255 the price of gas is raised. */
  gasPriceCoef?: BigNumber | null
}

export const vechainTransactionModule = createTransactionModule<VechainTransaction>('vechain', {
  amounts: ['fees', 'gas', 'gasPriceCoef'],
})
