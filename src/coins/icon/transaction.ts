import type { BigNumber } from '#core/amounts/big-number.ts'
import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'

export type IconTransaction = GenericTransaction & {
  /** The most work that the network may do for it. */
  stepLimit?: BigNumber | null
}

export const iconTransactionModule = createTransactionModule<IconTransaction>('icon', {
  amounts: ['fees', 'stepLimit'],
  others: ['mode'],
})
