import type { Account } from '#core/model/account.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

type Opened = { account: Account; source?: string | undefined }
type ForDelegation = Opened & { validatorAddress?: string | undefined }

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_COSMOS_REWARDS_INFO: Opened
    MODAL_COSMOS_DELEGATE: Opened
    MODAL_COSMOS_UNDELEGATE: ForDelegation
    MODAL_COSMOS_REDELEGATE: ForDelegation & { validatorDstAddress?: string | undefined }
    MODAL_COSMOS_CLAIM_REWARDS: ForDelegation
  }
}

export const modals = {
  MODAL_COSMOS_REWARDS_INFO: () => import('./staking/rewards-info-modal.tsx'),
  MODAL_COSMOS_DELEGATE: () => import('./staking/delegate-modal.tsx'),
  MODAL_COSMOS_UNDELEGATE: () => import('./staking/undelegate-modal.tsx'),
  MODAL_COSMOS_REDELEGATE: () => import('./staking/redelegate-modal.tsx'),
  MODAL_COSMOS_CLAIM_REWARDS: () => import('./staking/claim-rewards-modal.tsx'),
} satisfies ModalEntries
