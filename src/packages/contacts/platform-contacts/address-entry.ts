import type { ChecksumProblem } from '#core/model/coin-module-descriptor.ts'

/** How the text got into the field. A domain's name counts as "ens", whoever entered it. */
export type InputMethod = string | null

export type AddressEntryError =
  'invalid_format' | ChecksumProblem | 'domain_not_found' | 'sanctioned' | 'duplicate_address'

/** The value of one address field; every change gives a new one. */
export type AddressEntry = {
  value: string
  inputMethod: InputMethod
  /** The address to save, only when valid. */
  resolvedAddress: string | null
} & (
  | { status: 'empty' | 'validating' | 'valid' | 'unavailable' }
  | { status: 'invalid'; error: Exclude<AddressEntryError, 'duplicate_address'> }
  /** `contactName` is whose address it is already. */
  | { status: 'invalid'; error: 'duplicate_address'; contactName: string }
)

export type AddressValidationResult =
  | { status: 'valid'; resolvedAddress: string; isDomain: boolean }
  | { status: 'invalid_format' | ChecksumProblem | 'sanctioned'; isDomain: boolean }
  | { status: 'domain_not_found' | 'unavailable' }

export type ValidateAddress = (request: {
  currencyId: string
  address: string
}) => Promise<AddressValidationResult>

export const EMPTY_ADDRESS_ENTRY: AddressEntry = {
  status: 'empty',
  value: '',
  resolvedAddress: null,
  inputMethod: null,
}

type PasteEvent = {
  currentTarget: { selectionStart: number | null; selectionEnd: number | null }
  clipboardData: { getData(format: string): string }
}

/** What the field holds after the paste, which the caller applies itself. */
export function applyPaste(text: string, { currentTarget, clipboardData }: PasteEvent): string {
  const { selectionStart, selectionEnd } = currentTarget
  const before = text.slice(0, selectionStart ?? text.length)
  const after = text.slice(selectionEnd ?? text.length)
  return before + clipboardData.getData('text/plain') + after
}

export function startAddressValidation(value: string, inputMethod: InputMethod): AddressEntry {
  return { status: 'validating', value, resolvedAddress: null, inputMethod }
}

export function applyAddressValidationResult(
  value: string,
  inputMethod: InputMethod,
  result: AddressValidationResult,
): AddressEntry {
  const isDomain = 'isDomain' in result ? result.isDomain : result.status === 'domain_not_found'
  const entry = { value, resolvedAddress: null, inputMethod: isDomain ? 'ens' : inputMethod }
  const { status } = result
  if (status === 'valid') return { ...entry, status, resolvedAddress: result.resolvedAddress }
  if (status === 'unavailable') return { ...entry, status }
  return { ...entry, status: 'invalid', error: status }
}

/** A result for a text that is no longer in the field comes too late. */
export function keepLatestAddressEntry(
  current: AddressEntry,
  validated: AddressEntry,
  validatedValue: string,
): AddressEntry {
  return current.value === validatedValue ? validated : current
}

/** A failure says nothing about the address. */
export async function validateAddressSafely(
  validateAddress: ValidateAddress,
  currencyId: string,
  address: string,
): Promise<AddressValidationResult> {
  try {
    return await validateAddress({ currencyId, address })
  } catch {
    return { status: 'unavailable' }
  }
}

export type AddressInputLabels = {
  validatingAddress: string
  validAddress: string
  invalidAddress: string
  noChecksum: string
  wrongChecksum: string
  domainNotFound: string
  sanctionedAddress: string
  duplicateAddress(contactName: string): string
  validationUnavailable: string
}

export type AddressInputPresentation = {
  inputStatus?: 'success' | 'error'
  helperText?: string
  showEnsDisclaimer: boolean
}

export function getAddressInputPresentation(
  entry: AddressEntry,
  labels: AddressInputLabels,
): AddressInputPresentation {
  const isEns = entry.inputMethod === 'ens'
  switch (entry.status) {
    case 'empty':
      return { showEnsDisclaimer: false }
    case 'validating':
      return { helperText: labels.validatingAddress, showEnsDisclaimer: false }
    case 'valid':
      return { inputStatus: 'success', helperText: labels.validAddress, showEnsDisclaimer: isEns }
    case 'unavailable':
      return {
        inputStatus: 'error',
        helperText: labels.validationUnavailable,
        showEnsDisclaimer: false,
      }
    case 'invalid':
      return {
        inputStatus: 'error',
        helperText: explainError(entry, labels),
        showEnsDisclaimer: isEns,
      }
  }
}

function explainError(
  entry: Extract<AddressEntry, { status: 'invalid' }>,
  labels: AddressInputLabels,
): string {
  if (entry.error === 'duplicate_address') return labels.duplicateAddress(entry.contactName)
  return {
    invalid_format: labels.invalidAddress,
    no_checksum: labels.noChecksum,
    wrong_checksum: labels.wrongChecksum,
    domain_not_found: labels.domainNotFound,
    sanctioned: labels.sanctionedAddress,
  }[entry.error]
}
