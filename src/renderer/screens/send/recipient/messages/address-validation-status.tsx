import { useTranslation } from '#core/display/use-translation.ts'
import type { AddressErrorType } from '../search/recipient-search-result.ts'

const texts: Record<AddressErrorType, string> = {
  incorrect_format: 'newSendFlow.errors.incorrectFormat',
  incompatible_asset: 'newSendFlow.errors.incompatibleAsset',
  other_asset: 'errors.OtherAssetRequested.title',
  no_checksum: 'errors.NoAddressChecksum.title',
  wrong_checksum: 'errors.WrongAddressChecksum.title',
  unknown_request: 'errors.UnknownPaymentRequest.title',
  wallet_not_exist: 'newSendFlow.addressNotFound',
}

type Props = { error: AddressErrorType | null; requestedAsset: string | undefined }

/** Says what is wrong with the typed text. */
export function AddressValidationStatus({ error, requestedAsset }: Props) {
  const { t } = useTranslation()
  return (
    error && <RecipientStatus isError>{t(texts[error], { asset: requestedAsset })}</RecipientStatus>
  )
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
