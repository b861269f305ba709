import { subAccountById } from '#core/accounts/account-parts.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { tokensByAddress } from '#core/generic-bridge/token-hooks.ts'
import type { GenericBridgeHooks } from '#core/model/coin-api.ts'
import type { JettonData, TonIntent } from '../intent.ts'
import type { TonTransaction } from '../transaction.ts'

export const createTonBridgeHooks = (currency: CryptoCurrency): GenericBridgeHooks => ({
  // The wallet's contract, and so its address, follows from the key.
  accountIdFromPublicKey: true,

  newTransaction: () => ({ comment: { isEncrypted: false, text: '' } }),
  buildIntentMemo: ({ comment }: TonTransaction): NonNullable<TonIntent['memo']> =>
    comment ? { type: 'comment', ...comment } : { type: 'none' },
  buildIntentData({ subAccountId }, account): JettonData | undefined {
    if (!subAccountId) return undefined
    const wallet = subAccountById(account, subAccountId)?.details?.jettonWallet
    return { type: 'jetton', ...(typeof wallet === 'string' && { wallet }) }
  },

  ...tokensByAddress(currency.id),

  // The wallet's contract takes the next number only.
  getChainSpecificRules: () => ({ getTransactionStatus: { throwIfPendingOperation: true } }),

  describeOptimisticOperation: (_mode, _account, { comment }: TonTransaction) =>
    comment?.text ? { extra: { comment } } : undefined,
})
