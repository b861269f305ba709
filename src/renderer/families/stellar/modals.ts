import type { Account } from '#core/model/account.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_STELLAR_ADD_ASSET: { account: Account; source?: string | undefined }
  }
}

export const modals = {
  MODAL_STELLAR_ADD_ASSET: () => import('./assets/add-asset-modal.tsx'),
} satisfies ModalEntries
