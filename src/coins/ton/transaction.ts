import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'

export type TonComment = { isEncrypted: boolean; text: string }
export type TonTransaction = GenericTransaction & { comment?: TonComment }

export const tonTransactionModule = createTransactionModule<TonTransaction>('ton', {
  amounts: ['fees'],
  others: ['comment'],
  describe: ({ comment }) => (comment?.text ? [`  comment=${comment.text}`] : []),
})
