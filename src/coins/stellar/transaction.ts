import type { BigNumber } from '#core/amounts/big-number.ts'
import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'
import type { StellarMemoType } from './memo.ts'
import type { NetworkCongestionLevel } from './node/fees.ts'

type StellarMode = 'send' | 'changeTrust'

/** With `changeTrust`, `assetReference` is the code of the asset, and `assetOwner` has issued it. */
export type StellarTransaction = Omit<GenericTransaction, 'mode' | 'memoType'> & {
  mode?: StellarMode
  fees?: BigNumber | null
  memoType?: StellarMemoType | null
  /** How full the ledgers are. */
  congestion?: NetworkCongestionLevel
}

export const stellarTransactionModule = createTransactionModule<StellarTransaction>('stellar', {
  amounts: ['fees'],
  others: ['mode', 'assetReference', 'assetOwner', 'congestion'],
  describe: ({ memoValue }) => (memoValue ? [`  memo=${memoValue}`] : []),
})
