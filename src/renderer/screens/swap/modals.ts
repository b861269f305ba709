import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

export const modals = {
  MODAL_COMPLETE_EXCHANGE: () => import('./exchange/complete-exchange-modal.tsx'),
} satisfies ModalEntries
