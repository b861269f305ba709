import type { BigNumber } from '#core/amounts/big-number.ts'
import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'

/** "stake" delegates to the recipient, and "unstake" to the account itself. */
export type MinaMode = 'send' | 'stake' | 'unstake'

export type MinaTransaction = GenericTransaction & {
  mode?: MinaMode
  /** What the network takes out of the first payment to an address. */
  accountCreationFee?: BigNumber | null
}

export const minaTransactionModule = createTransactionModule<MinaTransaction>('mina', {
  amounts: ['fees', 'accountCreationFee'],
  others: ['mode', 'nonce'],
})
