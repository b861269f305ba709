import type { WalletApiAdapter } from '#core/model/coin-module-descriptor.ts'
import { createTransaction, updateTransaction, type ZcashTransaction } from '../transaction.ts'

/** What embedded apps ask the wallet to sign. */
type AppTransaction = Partial<Pick<ZcashTransaction, 'amount' | 'recipient'>>

export const zcashAppAdapter: WalletApiAdapter = {
  getWalletAPITransactionSignFlowInfos({ walletApiTransaction }) {
    const { amount, recipient }: AppTransaction = walletApiTransaction
    const asked = { ...(amount && { amount }), ...(recipient && { recipient }) }
    const kovaTx = updateTransaction(createTransaction(), asked)
    return { canEditFees: false, hasFeesProvided: false, kovaTx }
  },
}
