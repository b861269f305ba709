import type { BigNumber } from '#core/amounts/big-number.ts'
import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'

export type TezosMode =
  'send' | 'delegate' | 'undelegate' | 'stake' | 'unstake' | 'finalize_unstake'

/** `fees` are all that it costs: for the baker, for a new key, and for what the chain stores. */
export type TezosTransaction = GenericTransaction & {
  mode?: TezosMode
  gasLimit?: BigNumber
  storageLimit?: BigNumber
}

export const tezosTransactionModule = createTransactionModule<TezosTransaction>('tezos', {
  amounts: ['fees', 'gasLimit', 'storageLimit'],
  others: ['mode'],
  describe: ({ gasLimit, storageLimit }) => [
    `with gasLimit=${gasLimit?.toFixed() ?? '?'}`,
    `with storageLimit=${storageLimit?.toFixed() ?? '?'}`,
  ],
})
