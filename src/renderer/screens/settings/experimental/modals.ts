import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_LOTTIE_DEBUGGER: undefined
  }
}

export const modals = {
  MODAL_LOTTIE_DEBUGGER: () => import('./animation-debugger-modal.tsx'),
} satisfies ModalEntries
