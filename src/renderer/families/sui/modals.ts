import type { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

export type UnstakeParams = {
  account: Account
  stakedSuiId: string
  /** All of the stake. */
  amount: BigNumber
}

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_SUI_DELEGATE: { account: Account; source?: string | undefined }
    MODAL_SUI_UNSTAKE: UnstakeParams
  }
}

export const modals = {
  MODAL_SUI_DELEGATE: () => import('./staking/delegate-modal.tsx'),
  MODAL_SUI_UNSTAKE: () => import('./staking/unstake-modal.tsx'),
} satisfies ModalEntries
