import { useTranslation } from '#core/display/use-translation.ts'
import type { AddressErrorType } from '../search/recipient-search-result.ts'

const texts: Record<AddressErrorType, string> = {
  incorrect_format: 'newSendFlow.errors.incorrectFormat',
  incompatible_asset: 'newSendFlow.errors.incompatibleAsset',
  unknown_request: 'errors.UnknownPaymentRequest.title',
  wallet_not_exist: 'newSendFlow.addressNotFound',
}

/** Says what is wrong with the typed text. */
export function AddressValidationStatus({ error }: { error: AddressErrorType | null }) {
  const { t } = useTranslation()
  return error && <RecipientStatus isError>{t(texts[error])}</RecipientStatus>
}

export function RecipientStatus({ children, isError }: { children: string; isError?: boolean }) {
  return (
    <p
      role={isError ? 'alert' : 'status'}
      className="flex grow items-center justify-center py-24 text-center body-2 text-balance text-muted"
    >
      {children}
    </p>
  )
}
