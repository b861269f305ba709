import type { BigNumber } from '#core/amounts/big-number.ts'
import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'

type CantonMode = 'send' | 'onboard' | 'accept' | 'reject' | 'withdraw'

/** With an offer, `withdrawId` is its contract on the ledger. */
export type CantonTransaction = Omit<GenericTransaction, 'mode'> & {
  mode?: CantonMode
  fees?: BigNumber | null
  /** How long the recipient can accept the payment. */
  expireInSeconds?: number
  pickingStrategy?: string
}

export const cantonTransactionModule = createTransactionModule<CantonTransaction>('canton', {
  amounts: ['fees'],
  others: ['mode', 'expireInSeconds', 'pickingStrategy', 'withdrawId'],
})
