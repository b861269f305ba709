import type { Account, AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'
import type { OfferAction } from './offers/offer-modal.tsx'

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_CANTON_ONBOARD_ACCOUNT: {
      account: Account
      source?: string | undefined
      /** Goes on with what the user had begun, instead of telling of the success. */
      onDone?: ((operation: Operation) => void) | undefined
    }
    MODAL_CANTON_TERMS: undefined
    MODAL_CANTON_OFFER: { account: Account; contractId: string; action: OfferAction }
    MODAL_CANTON_TOO_MANY_UTXOS: { account: AccountLike; parentAccount?: Account | null }
  }
}

export const modals = {
  MODAL_CANTON_ONBOARD_ACCOUNT: () => import('./onboarding/onboard-modal.tsx'),
  MODAL_CANTON_TERMS: () => import('./onboarding/terms-modal.tsx'),
  MODAL_CANTON_OFFER: () => import('./offers/offer-modal.tsx'),
  MODAL_CANTON_TOO_MANY_UTXOS: () => import('./coins/join-coins-modal.tsx'),
} satisfies ModalEntries
