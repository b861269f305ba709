import type { ModalEntries } from '../../../shell/modals/modal-entries.ts'

declare module '../../../shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_EXPORT_OPERATIONS: undefined
  }
}

export const modals = {
  MODAL_EXPORT_OPERATIONS: () => import('./export-operations-modal.tsx'),
} satisfies ModalEntries
