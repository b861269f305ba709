import { createTransaction } from '#coins/bitcoin/transaction.ts'
import { type BitcoinTransactionRaw, toTransactionRaw } from '#coins/bitcoin/transaction-raw.ts'
import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'
import type { BitcoinEditParams } from '../modals.ts'

type Question = Parameters<NonNullable<FamilyUiModule['handlesEditTransaction']>>[0]
type Editor = { modalName: 'MODAL_BITCOIN_EDIT_TRANSACTION'; params: BitcoinEditParams }

/** The dialog that speeds up or takes back a payment of the account, while it waits. */
export function handlesEditTransaction(question: Question): Editor | undefined {
  const { account, parentAccount, mainAccount, operation, bridge, featureFlags } = question
  const { enabled, supportedCurrencyIds = [] } = featureFlags.bitcoin
  const { hash } = operation
  const isOffered = enabled && supportedCurrencyIds.includes(mainAccount.currency.id)
  if (!isOffered || !hash || !bridge.isEditableOperation(mainAccount, operation)) return undefined

  // The chain has all that matters. A payment that was synced has no record of its own.
  const stored = (operation.transactionRaw as BitcoinTransactionRaw | undefined) ?? {
    ...toTransactionRaw(createTransaction()),
    recipient: mainAccount.freshAddress,
    rbf: true,
  }
  const transactionRaw = { ...stored, replaceTxId: hash }
  return {
    modalName: 'MODAL_BITCOIN_EDIT_TRANSACTION',
    params: { account, parentAccount, transactionRaw, transactionHash: hash },
  }
}
