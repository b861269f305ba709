import type { DamagedFile } from '#bridge-scripts/ipc-channels.ts'
import type { SettingMistake } from '#core/config/setting-mistakes.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_DAMAGED_DATA: { damagedFiles: DamagedFile[] }
    MODAL_SETTING_MISTAKES: { mistakes: SettingMistake[] }
  }
}

export const modals = {
  MODAL_DAMAGED_DATA: () => import('./damaged-data-modal.tsx'),
  MODAL_SETTING_MISTAKES: () => import('./setting-mistakes-modal.tsx'),
} satisfies ModalEntries
