import type { Account, AccountLike } from '#core/model/account.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

export type ReceiveParams = {
  account?: AccountLike | undefined
  parentAccount?: Account | null | undefined
  /** False goes straight to the account, also where a bank could send the money. */
  shouldUseReceiveOptions?: boolean | undefined
  /** The user wants a token that the account may not hold yet. */
  receiveTokenMode?: boolean | undefined
  /** For the families' warnings. */
  startWithWarning?: boolean | undefined
  /** For analytics, as is `eventType`. */
  sourcePage?: string | undefined
  eventType?: string | undefined
}

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_RECEIVE: ReceiveParams | undefined
  }
}

export const modals = {
  MODAL_RECEIVE: () => import('./dialog/receive-modal.tsx'),
} satisfies ModalEntries
