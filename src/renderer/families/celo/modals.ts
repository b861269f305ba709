import type { CeloVote } from '#coins/celo/account.ts'
import type { Account } from '#core/model/account.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

export type CeloParams = { account: Account; source?: string | undefined }
/** Without a vote, the dialog begins with the first one. */
export type VoteParams = CeloParams & { vote?: CeloVote | undefined }
export type SimpleOperationParams = CeloParams & { mode: 'register' }

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_CELO_REWARDS_INFO: CeloParams
    MODAL_CELO_MANAGE: CeloParams
    MODAL_CELO_SIMPLE_OPERATION: SimpleOperationParams
    MODAL_CELO_LOCK: CeloParams
    MODAL_CELO_UNLOCK: CeloParams
    MODAL_CELO_VOTE: CeloParams
    MODAL_CELO_ACTIVATE: VoteParams
    MODAL_CELO_REVOKE: VoteParams
    MODAL_CELO_WITHDRAW: CeloParams
  }
}

export const modals = {
  MODAL_CELO_REWARDS_INFO: () => import('./staking/rewards-info-modal.tsx'),
  MODAL_CELO_MANAGE: () => import('./staking/manage-modal.tsx'),
  MODAL_CELO_SIMPLE_OPERATION: () => import('./staking/simple-operation-modal.tsx'),
  MODAL_CELO_LOCK: () => import('./staking/lock-modal.tsx'),
  MODAL_CELO_UNLOCK: () => import('./staking/unlock-modal.tsx'),
  MODAL_CELO_VOTE: () => import('./staking/vote-modal.tsx'),
  MODAL_CELO_ACTIVATE: () => import('./staking/activate-modal.tsx'),
  MODAL_CELO_REVOKE: () => import('./staking/revoke-modal.tsx'),
  MODAL_CELO_WITHDRAW: () => import('./staking/withdraw-modal.tsx'),
} satisfies ModalEntries
