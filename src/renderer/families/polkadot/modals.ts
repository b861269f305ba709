import type { PolkadotAccount } from '#coins/polkadot/account.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

export type PolkadotParams = { account: PolkadotAccount; source?: string | undefined }

/** What asks for nothing but a signature. */
export type SimpleMode = 'chill' | 'withdrawUnbonded' | 'setController'

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_POLKADOT_REWARDS_INFO: PolkadotParams
    MODAL_POLKADOT_MANAGE: PolkadotParams
    MODAL_POLKADOT_BOND: PolkadotParams
    MODAL_POLKADOT_UNBOND: PolkadotParams
    MODAL_POLKADOT_REBOND: PolkadotParams
    MODAL_POLKADOT_NOMINATE: PolkadotParams
    MODAL_POLKADOT_SIMPLE_OPERATION: PolkadotParams & { mode: SimpleMode }
  }
}

export const modals = {
  MODAL_POLKADOT_REWARDS_INFO: () => import('./staking/rewards-info-modal.tsx'),
  MODAL_POLKADOT_MANAGE: () => import('./staking/manage-modal.tsx'),
  MODAL_POLKADOT_BOND: () => import('./staking/bond-modal.tsx'),
  MODAL_POLKADOT_UNBOND: () => import('./staking/unbond-modal.tsx'),
  MODAL_POLKADOT_REBOND: () => import('./staking/rebond-modal.tsx'),
  MODAL_POLKADOT_NOMINATE: () => import('./staking/nominate-modal.tsx'),
  MODAL_POLKADOT_SIMPLE_OPERATION: () => import('./staking/simple-operation-modal.tsx'),
} satisfies ModalEntries
