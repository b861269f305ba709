import { BigNumber } from '#core/amounts/big-number.ts'
import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import type { CardanoDelegationRaw, CardanoProtocolParams } from './account.ts'

export type CardanoMode = 'send' | 'delegate' | 'undelegate'

export type CardanoTransaction = TransactionCommon & {
  family: 'cardano'
  mode: CardanoMode
  /** Lovelace. Absent until the transaction could be built. */
  fees?: BigNumber | undefined
  /** The pool's key hash, in hexadecimal. */
  poolId?: string
  protocolParams?: CardanoProtocolParams
  /** What the chain says today: rewards change with each epoch, and leave as a whole or not at all. */
  delegation?: CardanoDelegationRaw | null
}

export const createTransaction = (): CardanoTransaction => ({
  family: 'cardano',
  mode: 'send',
  amount: new BigNumber(0),
  recipient: '',
  useAllAmount: false,
})

export const cardanoTransactionModule = createTransactionModule<CardanoTransaction>('cardano', {
  amounts: ['fees'],
  others: ['mode', 'poolId', 'protocolParams', 'delegation'],
})

/** Of the entry in which wallets look for a message. */
export const MEMO_LABEL = 674

const MOST_MEMO_BYTES = 64

export const isMemoValid = (memo = ''): boolean =>
  new TextEncoder().encode(memo).length <= MOST_MEMO_BYTES
