import type { Account } from '#core/model/account.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

type CardanoParams = { account: Account; source?: string | undefined }

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_CARDANO_REWARDS_INFO: CardanoParams
    MODAL_CARDANO_DELEGATE: CardanoParams
    MODAL_CARDANO_UNDELEGATE: CardanoParams
    MODAL_CARDANO_UNDELEGATE_SELF_TX_INFO: CardanoParams
    /** The first of the two payments that it takes to leave with rewards. */
    MODAL_CARDANO_VOTE: CardanoParams
  }
}

export const modals = {
  MODAL_CARDANO_REWARDS_INFO: () => import('./staking/rewards-info-modal.tsx'),
  MODAL_CARDANO_DELEGATE: () => import('./staking/delegate-modal.tsx'),
  MODAL_CARDANO_UNDELEGATE: () => import('./staking/undelegate-modal.tsx'),
  MODAL_CARDANO_UNDELEGATE_SELF_TX_INFO: () => import('./staking/two-payments-modal.tsx'),
  MODAL_CARDANO_VOTE: () => import('./staking/vote-modal.tsx'),
} satisfies ModalEntries
