import type { Account } from '#core/model/account.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

type HederaParams = { account: Account; source?: string | undefined }

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_HEDERA_DELEGATION: HederaParams
    MODAL_HEDERA_REDELEGATION: HederaParams
    MODAL_HEDERA_UNDELEGATION: HederaParams
    MODAL_HEDERA_CLAIM_REWARDS: HederaParams
    MODAL_HEDERA_RECEIVE_WITH_ASSOCIATION: HederaParams
  }
}

export const modals = {
  MODAL_HEDERA_DELEGATION: () => import('./staking/delegation-modal.tsx'),
  MODAL_HEDERA_REDELEGATION: () => import('./staking/redelegation-modal.tsx'),
  MODAL_HEDERA_UNDELEGATION: () => import('./staking/undelegation-modal.tsx'),
  MODAL_HEDERA_CLAIM_REWARDS: () => import('./staking/claim-rewards-modal.tsx'),
  MODAL_HEDERA_RECEIVE_WITH_ASSOCIATION: () => import('./tokens/accept-token-modal.tsx'),
} satisfies ModalEntries
