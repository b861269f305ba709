import type { SolanaStakingPosition } from '#coins/solana/staking/positions.ts'
import type { Account } from '#core/model/account.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

/** A stake and what is known of its validator. */
export type SolanaStakeWithMeta = {
  stake: SolanaStakingPosition
  meta: {
    validator: { name?: string | undefined; img?: string | undefined; url?: string | undefined }
  }
}

export type StakeParams = { account: Account; stakeWithMeta: SolanaStakeWithMeta }

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_SOLANA_REWARDS_INFO: { account: Account; source?: string | undefined }
    MODAL_SOLANA_DELEGATE: { account: Account; source?: string | undefined }
    MODAL_SOLANA_DELEGATION_ACTIVATE: StakeParams
    MODAL_SOLANA_DELEGATION_REACTIVATE: StakeParams
    MODAL_SOLANA_DELEGATION_DEACTIVATE: StakeParams
    MODAL_SOLANA_DELEGATION_WITHDRAW: StakeParams
  }
}

export const modals = {
  MODAL_SOLANA_REWARDS_INFO: () => import('./staking/rewards-info-modal.tsx'),
  MODAL_SOLANA_DELEGATE: () => import('./staking/delegate-modal.tsx'),
  MODAL_SOLANA_DELEGATION_ACTIVATE: () => import('./staking/activate-modal.tsx'),
  MODAL_SOLANA_DELEGATION_REACTIVATE: () => import('./staking/reactivate-modal.tsx'),
  MODAL_SOLANA_DELEGATION_DEACTIVATE: () => import('./staking/deactivate-modal.tsx'),
  MODAL_SOLANA_DELEGATION_WITHDRAW: () => import('./staking/withdraw-modal.tsx'),
} satisfies ModalEntries
