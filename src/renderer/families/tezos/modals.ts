import type { Account } from '#core/model/account.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

type Opened = { account: Account; source?: string | undefined }

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    /** `skipDelegation`: the account has a baker already. */
    MODAL_TEZOS_STAKE: Opened & { skipDelegation?: boolean | undefined }
    MODAL_TEZOS_UNSTAKE: Opened
    MODAL_TEZOS_FINALIZE: Opened
    MODAL_TEZOS_EARNING_CHOICE: Opened
    MODAL_TEZOS_UNSTAKE_REQUIRED: Opened & { reason: 'changeBaker' | 'endDelegation' }
  }
}

export const modals = {
  MODAL_DELEGATE: () => import('./staking/delegate-modal.tsx'),
  MODAL_TEZOS_STAKE: () => import('./staking/stake-modal.tsx'),
  MODAL_TEZOS_UNSTAKE: () => import('./staking/unstake-modal.tsx'),
  MODAL_TEZOS_FINALIZE: () => import('./staking/finalize-modal.tsx'),
  MODAL_TEZOS_EARNING_CHOICE: () => import('./staking/earning-choice-modal.tsx'),
  MODAL_TEZOS_UNSTAKE_REQUIRED: () => import('./staking/unstake-required-modal.tsx'),
} satisfies ModalEntries
