import type { Account } from '#core/model/account.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

/** `contract` is the staking provider that the dialog opens with. */
export type ProviderParams = { account: Account; contract: string }

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_MULTIVERSX_REWARDS_INFO: { account: Account; source?: string | undefined }
    MODAL_MULTIVERSX_DELEGATE: { account: Account; source?: string | undefined }
    MODAL_MULTIVERSX_UNDELEGATE: ProviderParams
    MODAL_MULTIVERSX_CLAIM_REWARDS: ProviderParams
    MODAL_MULTIVERSX_WITHDRAW: ProviderParams
  }
}

export const modals = {
  MODAL_MULTIVERSX_REWARDS_INFO: () => import('./staking/rewards-info-modal.tsx'),
  MODAL_MULTIVERSX_DELEGATE: () => import('./staking/delegate-modal.tsx'),
  MODAL_MULTIVERSX_UNDELEGATE: () => import('./staking/undelegate-modal.tsx'),
  MODAL_MULTIVERSX_CLAIM_REWARDS: () => import('./staking/claim-rewards-modal.tsx'),
  MODAL_MULTIVERSX_WITHDRAW: () => import('./staking/withdraw-modal.tsx'),
} satisfies ModalEntries
