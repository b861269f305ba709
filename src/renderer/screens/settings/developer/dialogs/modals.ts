import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_BRAZE_TOOLS: undefined
    MODAL_CREATE_LOCAL_APP: undefined
    MODAL_WALLET_SYNC_DEBUGGER: undefined
  }
}

export const modals = {
  MODAL_BRAZE_TOOLS: () => import('./content-card-tools-modal.tsx'),
  MODAL_CREATE_LOCAL_APP: () => import('./create-local-app-modal.tsx'),
  MODAL_WALLET_SYNC_DEBUGGER: () => import('./wallet-sync-debugger-modal.tsx'),
} satisfies ModalEntries
