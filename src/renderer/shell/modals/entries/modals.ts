import type { BigNumber } from '#core/amounts/big-number.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { ModalEntries } from '../modal-entries.ts'

type ForAccount = { account: AccountLike; parentAccount?: Account | undefined }

/** What a request from outside may bring. */
type AccountRequest = Partial<ForAccount> & {
  recipient?: string | undefined
  /** In the smallest unit. */
  amount?: BigNumber | undefined
}

declare module '../../store/modals.slice.ts' {
  interface ModalData {
    MODAL_DELEGATE: AccountRequest | undefined
    MODAL_NO_FUNDS_STAKE: ForAccount & { entryPoint?: string | undefined }
    MODAL_RECEIVE:
      | (AccountRequest & { shouldUseReceiveOptions?: boolean; sourcePage?: string })
      | undefined
    MODAL_START_STAKE: ForAccount & { source?: string | undefined }
  }
}

export const modals = {} satisfies ModalEntries
