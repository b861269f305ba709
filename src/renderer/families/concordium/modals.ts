import type { AccountCreation } from '#renderer/shell/families/family-ui-module.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_CONCORDIUM_ONBOARD_ACCOUNT: AccountCreation
  }
}

export const modals = {
  MODAL_CONCORDIUM_ONBOARD_ACCOUNT: () => import('./create-account/create-account-modal.tsx'),
} satisfies ModalEntries
