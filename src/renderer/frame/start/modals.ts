import type { DamagedFile } from '#bridge-scripts/ipc-channels.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_DAMAGED_DATA: { damagedFiles: DamagedFile[] }
  }
}

export const modals = {
  MODAL_DAMAGED_DATA: () => import('./damaged-data-modal.tsx'),
} satisfies ModalEntries
