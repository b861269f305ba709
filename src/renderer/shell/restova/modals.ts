import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_RESTOVA_DISCOVER: undefined
  }
}

export const modals = {
  MODAL_RESTOVA_DISCOVER: () => import('./restova-discover-modal.tsx'),
} satisfies ModalEntries
