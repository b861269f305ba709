import type { BigNumber } from '#core/amounts/big-number.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

type ForAccount = { account: AccountLike; parentAccount?: Account | undefined }

/** What a request from outside may bring. */
type AccountRequest = Partial<ForAccount> & {
  recipient?: string | undefined
  /** In the smallest unit. */
  amount?: BigNumber | undefined
  /** Of an account that delegates already: to change the validator, or to stop. */
  eventType?: 'redelegate' | 'undelegate' | undefined
  /** Goes straight there: the user knows what delegating means. */
  stepId?: 'account' | 'summary' | undefined
  source?: string | undefined
}

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_DELEGATE: AccountRequest | undefined
    MODAL_NO_FUNDS_STAKE: ForAccount & { entryPoint?: string | undefined }
    MODAL_START_STAKE: ForAccount & { source?: string | undefined }
  }
}

export const modals = {
  MODAL_NO_FUNDS_STAKE: () => import('./no-funds-stake-modal.tsx'),
  MODAL_START_STAKE: () => import('./start-stake-modal.tsx'),
} satisfies ModalEntries
