import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_DISABLE_PASSWORD: undefined
    MODAL_PASSWORD: undefined
  }
}

export const modals = {
  MODAL_DISABLE_PASSWORD: () => import('./disable-password-modal.tsx'),
  MODAL_PASSWORD: () => import('./password-modal.tsx'),
} satisfies ModalEntries
