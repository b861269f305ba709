import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_EXPORT_OPERATIONS: undefined
  }
}

export const modals = {
  MODAL_EXPORT_OPERATIONS: () => import('./export-operations-modal.tsx'),
} satisfies ModalEntries
