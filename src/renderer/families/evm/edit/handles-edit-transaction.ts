import type { EvmTransactionRaw } from '#coins/evm/transaction/transaction-module.ts'
import { subAccountById } from '#core/accounts/account-parts.ts'
import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'
import type { EvmEditParams } from '../modals.ts'

type Question = Parameters<NonNullable<FamilyUiModule['handlesEditTransaction']>>[0]
type Editor = { modalName: 'MODAL_EVM_EDIT_TRANSACTION'; params: EvmEditParams }

/** The dialog that speeds up or cancels what the account has sent, while it waits. */
export function handlesEditTransaction(question: Question): Editor | undefined {
  const { mainAccount, operation, bridge, featureFlags } = question
  const { enabled, supportedCurrencyIds = [] } = featureFlags.evm
  // What moves a token is a transaction of the main account.
  const sent = mainAccount.pendingOperations.find(({ hash }) => hash === operation.hash)
  const { hash, transactionRaw } = sent ?? operation
  const isOffered = enabled && supportedCurrencyIds.includes(mainAccount.currency.id)
  if (!isOffered || !hash || !transactionRaw) return undefined
  if (!bridge.isEditableOperation(mainAccount, sent ?? operation)) return undefined
  // Also opened from the fee that it costs the main account, it shows the amount of the token.
  const token = subAccountById(mainAccount, transactionRaw.subAccountId ?? '')
  return {
    modalName: 'MODAL_EVM_EDIT_TRANSACTION',
    params: {
      account: token ?? mainAccount,
      parentAccount: token && mainAccount,
      transactionRaw: transactionRaw as EvmTransactionRaw,
      transactionHash: hash,
    },
  }
}
