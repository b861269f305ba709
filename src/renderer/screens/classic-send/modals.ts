import type { SendParams } from '#renderer/screens/send/entry/opening/send-params.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_SEND:
      | (SendParams & {
          /** What it is, if it is no plain payment. */
          title?: string
          stepId?: string | undefined
          onClose?: (() => void) | undefined
        })
      | undefined
  }
}

export const modals = {
  MODAL_SEND: () => import('./dialog/send-modal.tsx'),
} satisfies ModalEntries
