import type { BigNumber } from '#core/amounts/big-number.ts'
import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'

export type MultiversxMode =
  'send' | 'delegate' | 'unDelegate' | 'claimRewards' | 'reDelegateRewards' | 'withdraw'

/** `recipient` is the staking provider's contract in all modes but "send". */
export type MultiversxTransaction = GenericTransaction & {
  mode?: MultiversxMode
  gasLimit?: BigNumber
  gasPrice?: BigNumber
}

export const multiversxTransactionModule = createTransactionModule<MultiversxTransaction>(
  'multiversx',
  { amounts: ['fees', 'gasLimit', 'gasPrice'], others: ['mode'] },
)
