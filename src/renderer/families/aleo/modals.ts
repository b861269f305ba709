import type { Account } from '#core/model/account.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_ALEO_VIEW_KEY: { accounts: Account[] }
    MODAL_ALEO_BOND_PUBLIC: { account: Account; source?: string | undefined }
    MODAL_ALEO_UNBOND: { account: Account }
    MODAL_ALEO_CLAIM_UNBOND: { account: Account }
  }
}

export const modals = {
  MODAL_ALEO_VIEW_KEY: () => import('./private-balance/view-key-modal.tsx'),
  MODAL_ALEO_BOND_PUBLIC: () => import('./staking/bond-modal.tsx'),
  MODAL_ALEO_UNBOND: () => import('./staking/unbond-modal.tsx'),
  MODAL_ALEO_CLAIM_UNBOND: () => import('./staking/claim-modal.tsx'),
} satisfies ModalEntries
