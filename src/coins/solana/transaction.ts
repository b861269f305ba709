import type { BigNumber } from '#core/amounts/big-number.ts'
import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'
import type { TokenRecipientInputType } from './node/token-lookups.ts'
import type { TransferFeeInfo } from './transaction/craft/token-transfer-fee.ts'

export type SolanaMode =
  | 'send'
  | 'stake'
  | 'delegate'
  | 'undelegate'
  /** Takes coins out of a stake account. */
  | 'unstake'
  | 'split'
  /** Opens the account's own token account. */
  | 'opt-in'
  | 'approve'
  | 'revoke'

export type SolanaTransaction = GenericTransaction & {
  mode?: SolanaMode
  memoType?: 'TEXT' | 'STAKE_ACCOUNT' | null
  familySpecificData?: { stakeAccountSeed?: string }
  templateId?: string
  // What the last estimate found, not stored
  transferFee?: TransferFeeInfo | undefined
  stakeAccountRent?: BigNumber | undefined
  /** The device shows the address that the user typed. */
  userInputType?: TokenRecipientInputType | undefined
}

export const solanaTransactionModule = createTransactionModule<SolanaTransaction>('solana', {
  amounts: ['fees'],
  others: ['mode', 'familySpecificData', 'raw', 'templateId', 'assetReference', 'assetOwner'],
})

export const isSendMode = ({ mode }: Pick<SolanaTransaction, 'mode'>): boolean =>
  !mode || mode === 'send'

export const isTokenSend = (transaction: SolanaTransaction): boolean =>
  isSendMode(transaction) && !!transaction.subAccountId

export const getTransferFee = ({ transferFee }: Pick<SolanaTransaction, 'transferFee'>) =>
  transferFee

export const textMemoPatch = (text: string) => ({ memoType: 'TEXT', memoValue: text }) as const

export const getTextMemo = ({ memoType, memoValue = '' }: SolanaTransaction): string =>
  memoType === 'TEXT' ? memoValue : ''

export function getTransactionStakeAccount(transaction: SolanaTransaction): string | undefined {
  const { mode, memoValue, recipient } = transaction
  if (mode === 'delegate') return memoValue
  return ['undelegate', 'unstake', 'split'].includes(mode ?? '') ? recipient : undefined
}

export const getTransactionValidator = ({ mode, recipient }: SolanaTransaction) =>
  mode === 'stake' || mode === 'delegate' ? recipient : undefined

/** With what the new stake account must hold to exist. */
export function getStakeTotalAmount({
  amount,
  stakeAccountRent,
  useAllAmount,
}: Pick<SolanaTransaction, 'amount' | 'stakeAccountRent' | 'useAllAmount'>): BigNumber {
  return useAllAmount ? amount : amount.plus(stakeAccountRent ?? 0)
}
