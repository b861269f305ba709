import type { BigNumber } from '#core/amounts/big-number.ts'
import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'
import type { CeloMode } from './account.ts'

export type CeloTransaction = GenericTransaction & {
  family: 'celo'
  mode: CeloMode
  /** Of a vote: 0 for pending, 1 for active. Of a withdrawal: its own number. */
  index?: number | null
  /** What pays the fees, as the chain names it: of a token with few decimals, its adapter. */
  feeCurrency?: string | null
  /** The token behind it. */
  feeCurrencyUnwrapped?: string | null
  /** The token account that pays. */
  feeCurrencyAccountId?: string | null
  // The estimate behind `fees`
  gasLimit?: BigNumber
  maxFeePerGas?: BigNumber
  maxPriorityFeePerGas?: BigNumber
}

export const celoTransactionModule = createTransactionModule<CeloTransaction>('celo', {
  amounts: ['fees', 'gasLimit', 'maxFeePerGas', 'maxPriorityFeePerGas'],
  others: [
    'mode',
    'index',
    'nonce',
    'feesStrategy',
    'valAddress',
    'withdrawId',
    'feeCurrency',
    'feeCurrencyUnwrapped',
    'feeCurrencyAccountId',
  ],
})
