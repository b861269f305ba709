import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_RELEASE_NOTES: undefined
  }
}

export const modals = {
  MODAL_RELEASE_NOTES: () => import('./release-notes-modal.tsx'),
} satisfies ModalEntries
