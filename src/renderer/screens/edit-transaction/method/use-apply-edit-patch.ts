import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { AccountBridge, EditType } from '#core/model/account-bridge.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'

type Options = {
  editType: EditType | undefined
  account: AccountLike
  parentAccount?: Account | null | undefined
  transactionToUpdate: TransactionCommon
  updateTransaction(updater: (transaction: TransactionCommon) => TransactionCommon): void
  transitionTo(stepId: string): void
  getPatch: AccountBridge['getEditTransactionPatch']
}

/** Makes the transaction the one that takes the place of the pending one. When that fails, nothing changes. */
export function useApplyEditPatch(options: Options): () => Promise<void> {
  const { editType, account, parentAccount, transactionToUpdate } = options
  const bridge = useAccountBridge(account, parentAccount)
  return async () => {
    if (!editType) throw new Error('editType required')
    tryPausedServices()
    const patch = await options.getPatch({
      account: getMainAccount(account, parentAccount),
      transaction: transactionToUpdate,
      editType,
    })
    options.updateTransaction(transaction => bridge.updateTransaction(transaction, patch))
    options.transitionTo('summary')
  }
}
