import type { Account } from '#core/model/account.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

/** The pool that the dialog opens with. */
export type TakeBackParams = { account: Account; validatorAddress: string }

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_NEAR_REWARDS_INFO: { account: Account }
    MODAL_NEAR_STAKE: { account: Account; source?: string | undefined }
    MODAL_NEAR_UNSTAKE: TakeBackParams
    MODAL_NEAR_WITHDRAW: TakeBackParams
  }
}

export const modals = {
  MODAL_NEAR_REWARDS_INFO: () => import('./staking/rewards-info-modal.tsx'),
  MODAL_NEAR_STAKE: () => import('./staking/stake-modal.tsx'),
  MODAL_NEAR_UNSTAKE: () => import('./staking/unstake-modal.tsx'),
  MODAL_NEAR_WITHDRAW: () => import('./staking/withdraw-modal.tsx'),
} satisfies ModalEntries
