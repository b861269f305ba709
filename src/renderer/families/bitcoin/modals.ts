import type { BitcoinTransactionRaw } from '#coins/bitcoin/transaction-raw.ts'
import type { EditTransactionParams } from '#renderer/screens/edit-transaction/edit-flow.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

export type BitcoinEditParams = EditTransactionParams & { transactionRaw: BitcoinTransactionRaw }

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_BITCOIN_EDIT_TRANSACTION: BitcoinEditParams
  }
}

export const modals = {
  MODAL_BITCOIN_EDIT_TRANSACTION: () => import('./edit/bitcoin-edit-transaction-modal.tsx'),
} satisfies ModalEntries
