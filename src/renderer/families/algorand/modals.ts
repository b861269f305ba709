import type { Account } from '#core/model/account.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

type Data = { account: Account; source?: string | undefined }

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_ALGORAND_CLAIM_REWARDS: Data
    MODAL_ALGORAND_OPT_IN: Data
  }
}

export const modals = {
  MODAL_ALGORAND_CLAIM_REWARDS: () => import('./claim-rewards-modal.tsx'),
  MODAL_ALGORAND_OPT_IN: () => import('./opt-in-modal.tsx'),
} satisfies ModalEntries
