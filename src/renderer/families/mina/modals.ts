import type { Account } from '#core/model/account.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

/** Without a mode, the user chooses a block producer. */
export type MinaStakeParams = {
  account: Account
  mode?: 'undelegate'
  source?: string | undefined
}

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_MINA_STAKE: MinaStakeParams
  }
}

export const modals = {
  MODAL_MINA_STAKE: () => import('./staking/stake-modal.tsx'),
} satisfies ModalEntries
