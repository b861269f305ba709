import type { BigNumber } from '#core/amounts/big-number.ts'
import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'

export type SuiTransaction = GenericTransaction & {
  mode?: 'send' | 'delegate' | 'undelegate'
  /** The most that it may cost. */
  gasBudget?: BigNumber
  /** The stake that is taken back. */
  stakedSuiId?: string
}

export const suiTransactionModule = createTransactionModule<SuiTransaction>('sui', {
  amounts: ['fees', 'gasBudget'],
  others: ['mode', 'stakedSuiId'],
})
