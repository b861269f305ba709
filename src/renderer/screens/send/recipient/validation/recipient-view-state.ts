import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { AddressErrorType, RecipientSearchResult } from '../search/recipient-search-result.ts'

type Facts = {
  searchValue: string
  result: RecipientSearchResult
  /** The search itself is not done. */
  isLoading: boolean
  recipientSupportsDomain: boolean
}

export type RecipientViewState = ReturnType<typeof deriveRecipientViewState>

/** What the recipient step shows for what is known of a typed text. */
export function deriveRecipientViewState({
  searchValue,
  result,
  isLoading,
  recipientSupportsDomain,
}: Facts) {
  const { status, error, isTalisoAccount, matchedRecentAddress } = result
  const bridgeRecipientError = result.bridgeErrors?.recipient
  const bridgeRecipientWarning = result.bridgeWarnings?.recipient
  const bridgeSenderError = result.bridgeErrors?.sender

  const hasInput = searchValue !== ''
  const isSanctioned = status === 'sanctioned'
  const validStatus = status === 'valid' || status === 'ens_resolved'
  const acceptable = validStatus || isSanctioned
  const invalidAddress = isErrorNamed(bridgeRecipientError, 'InvalidAddress')
  const hasMatch =
    result.matchedAccounts.length > 0 ||
    !!matchedRecentAddress ||
    !!result.matchedContact ||
    !!result.ensName ||
    isTalisoAccount ||
    isSanctioned

  const showSearchResults = hasInput && (!isLoading || acceptable)
  const isAddressComplete = acceptable && !invalidAddress && !result.isBridgeLoading
  const showSanctionedBanner = isSanctioned && hasInput
  const otherRecipientError = !!bridgeRecipientError && !invalidAddress && !showSanctionedBanner
  /** The chain knows the address, whatever it has against it. */
  const hasRemark = isAddressComplete && (otherRecipientError || !!bridgeRecipientWarning)

  const showMatchedAddress =
    showSearchResults &&
    (hasMatch || (isAddressComplete && status === 'valid' && !error) || hasRemark) &&
    (status === 'valid' ||
      (recipientSupportsDomain && status === 'ens_resolved') ||
      isTalisoAccount ||
      !!matchedRecentAddress ||
      isSanctioned ||
      hasRemark)
  const showAddressValidationError =
    showSearchResults &&
    !isLoading &&
    !showSanctionedBanner &&
    !hasMatch &&
    (!!error || invalidAddress)
  const showBridgeRecipientError =
    showSearchResults && otherRecipientError && !showAddressValidationError

  return {
    showSearchResults,
    showMatchedAddress,
    showAddressValidationError,
    showEmptyState:
      showSearchResults &&
      !isLoading &&
      (!isAddressComplete || !hasMatch) &&
      !showMatchedAddress &&
      !showSanctionedBanner &&
      !showAddressValidationError &&
      !showBridgeRecipientError,
    showBridgeSenderError: showSearchResults && !!bridgeSenderError,
    showSanctionedBanner,
    showBridgeRecipientError,
    showBridgeRecipientWarning:
      showSearchResults &&
      !!bridgeRecipientWarning &&
      !showBridgeRecipientError &&
      !showAddressValidationError,
    isSanctioned,
    isAddressComplete,
    isAddressValid: validStatus && result.hasBridgeValidationResult && !bridgeRecipientError,
    addressValidationErrorType: error ?? (invalidAddress ? nameInvalidAddress(searchValue) : null),
    bridgeRecipientError,
    bridgeRecipientWarning,
    bridgeSenderError,
  }
}

function nameInvalidAddress(searchValue: string): AddressErrorType {
  return searchValue.includes('.') ? 'wallet_not_exist' : 'incorrect_format'
}
