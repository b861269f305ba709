import type { Account } from '#core/model/account.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_ZCASH_EXPORT_KEY: { account: Account }
  }
}

export const modals = {
  MODAL_ZCASH_EXPORT_KEY: () => import('./export-key/export-key-modal.tsx'),
} satisfies ModalEntries
