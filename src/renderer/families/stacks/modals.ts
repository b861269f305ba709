import type { Account } from '#core/model/account.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

export type StakeParams = { account: Account; source?: string | undefined }

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_STACKS_STAKE: StakeParams
    MODAL_STACKS_EXTEND: StakeParams
    MODAL_STACKS_UNSTAKE: StakeParams
  }
}

export const modals = {
  MODAL_STACKS_STAKE: () => import('./staking/stake-modal.tsx'),
  MODAL_STACKS_EXTEND: () => import('./staking/extend-modal.tsx'),
  MODAL_STACKS_UNSTAKE: () => import('./staking/unstake-modal.tsx'),
} satisfies ModalEntries
