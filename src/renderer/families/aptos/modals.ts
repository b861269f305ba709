import type { Account } from '#core/model/account.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

/** The address of the pool that the dialog opens with. */
export type TakeBackParams = { account: Account; validatorAddress: string }

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_APTOS_REWARDS_INFO: { account: Account }
    MODAL_APTOS_STAKE: { account: Account; source?: string | undefined }
    MODAL_APTOS_UNSTAKE: TakeBackParams
    MODAL_APTOS_RESTAKE: TakeBackParams
    MODAL_APTOS_WITHDRAW: TakeBackParams
  }
}

export const modals = {
  MODAL_APTOS_REWARDS_INFO: () => import('./staking/rewards-info-modal.tsx'),
  MODAL_APTOS_STAKE: () => import('./staking/stake-modal.tsx'),
  MODAL_APTOS_UNSTAKE: () => import('./staking/unstake-modal.tsx'),
  MODAL_APTOS_RESTAKE: () => import('./staking/restake-modal.tsx'),
  MODAL_APTOS_WITHDRAW: () => import('./staking/withdraw-modal.tsx'),
} satisfies ModalEntries
