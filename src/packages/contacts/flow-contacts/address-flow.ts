import type { AddressLabelErrorName } from '#packages/contacts/entity-contact/contact-errors.ts'
import {
  parseAddressLabel,
  validateAddressLabel,
} from '#packages/contacts/entity-contact/name-rules.ts'
import { isSameAddress } from '#packages/contacts/entity-contact/same-address.ts'
import type { ContactAddress } from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import {
  type AddressEntry,
  type AddressValidationResult,
  applyAddressValidationResult,
  EMPTY_ADDRESS_ENTRY,
  type InputMethod,
  keepLatestAddressEntry,
  startAddressValidation,
} from '../platform-contacts/address-entry.ts'
import type { ContactsAddress } from '../platform-contacts/contact-names.ts'

export type AddressFlowStatus =
  | 'selectingCurrency'
  | 'enteringAddress'
  | 'namingAddress'
  | 'reviewingAddress'
  | 'confirmationRequired'
  | 'success'

export type AddressLabelState = {
  /** As typed. */
  value: string
  status: 'empty' | 'valid' | 'invalid'
  validationError: AddressLabelErrorName | null
  /** To save, once valid. */
  label: string | null
}

export type AddressDisplayContext = { assetDisplayName: string; network: { displayName: string } }

export type ContactAddressFlowState = {
  status: AddressFlowStatus
  contactId: string
  currencyId: string | null
  addressEntry: AddressEntry
  addressLabel: AddressLabelState
  /** "mad" when the address is typed here, "prefilled" when whoever pays it brought it. */
  entryMode: 'mad' | 'prefilled'
  /** Of an address that is prefilled. */
  displayContext: AddressDisplayContext | null
  /** What is being changed, as it was. A new address has none. */
  editedAddress?: ContactAddress
}

export type PrefilledAddress = {
  currencyId: string
  address: string
  displayContext: AddressDisplayContext
}

const EMPTY_ADDRESS_LABEL: AddressLabelState = {
  value: '',
  status: 'empty',
  validationError: null,
  label: null,
}

export function startAddressFlow(
  contactId: string,
  prefilled?: PrefilledAddress,
): ContactAddressFlowState {
  const common = { contactId, addressLabel: EMPTY_ADDRESS_LABEL }
  if (!prefilled) {
    return {
      ...common,
      status: 'selectingCurrency',
      currencyId: null,
      addressEntry: EMPTY_ADDRESS_ENTRY,
      entryMode: 'mad',
      displayContext: null,
    }
  }
  const { currencyId, address, displayContext } = prefilled
  const isKnown = { status: 'valid', resolvedAddress: address, isDomain: false } as const
  return {
    ...common,
    status: 'namingAddress',
    currencyId,
    addressEntry: applyAddressValidationResult(address, null, isKnown),
    entryMode: 'prefilled',
    displayContext,
  }
}

export function startAddressEdit(
  contactId: string,
  editedAddress: ContactAddress,
): ContactAddressFlowState {
  const { currencyId, address, label } = editedAddress
  const isKnown = { status: 'valid', resolvedAddress: address, isDomain: false } as const
  return {
    status: 'enteringAddress',
    contactId,
    currencyId,
    addressEntry: applyAddressValidationResult(address, null, isKnown),
    addressLabel: toAddressLabel(label, []),
    entryMode: 'mad',
    displayContext: null,
    editedAddress,
  }
}

export function chooseCurrency(
  state: ContactAddressFlowState,
  currencyId: string,
): ContactAddressFlowState {
  // What is an address on one network may be none on another.
  const entry = changeAddress(state, state.addressEntry.value, state.addressEntry.inputMethod)
  return { ...entry, status: 'enteringAddress', currencyId }
}

/** Each text is to be validated, but for an empty one. */
export function changeAddress(
  state: ContactAddressFlowState,
  value: string,
  inputMethod: InputMethod,
): ContactAddressFlowState {
  const isEmpty = value.trim() === ''
  const addressEntry = isEmpty
    ? { ...EMPTY_ADDRESS_ENTRY, value }
    : startAddressValidation(value, inputMethod)
  return { ...state, addressEntry }
}

type Validated = {
  currencyId: string
  value: string
  inputMethod: InputMethod
  result: AddressValidationResult
  /** An address is saved for one contact only. */
  otherAddresses: readonly ContactsAddress[]
}

/** Nobody could tell yet whether it is good. */
export const isAddressUnchecked = ({ status }: AddressEntry): boolean =>
  status === 'validating' || status === 'unavailable'

/** An answer about another text or network than those of now comes too late. */
export function takeValidation(
  state: ContactAddressFlowState,
  { currencyId, value, inputMethod, result, otherAddresses }: Validated,
): ContactAddressFlowState {
  if (state.currencyId !== currencyId || !isAddressUnchecked(state.addressEntry)) return state
  const entry = applyAddressValidationResult(value, inputMethod, result)
  const validated = refuseDuplicate(entry, otherAddresses)
  return { ...state, addressEntry: keepLatestAddressEntry(state.addressEntry, validated, value) }
}

function refuseDuplicate(entry: AddressEntry, others: readonly ContactsAddress[]): AddressEntry {
  const { resolvedAddress, value, inputMethod } = entry
  const owner =
    resolvedAddress && others.find(({ address }) => isSameAddress(address, resolvedAddress))
  if (!owner) return entry
  return {
    status: 'invalid',
    error: 'duplicate_address',
    contactName: owner.contactName,
    value,
    inputMethod,
    resolvedAddress: null,
  }
}

/** `existingLabels` are those of the contact's other addresses. */
export function toAddressLabel(
  value: string,
  existingLabels: readonly string[],
): AddressLabelState {
  const validationError = validateAddressLabel(value, existingLabels)
  if (validationError) return { value, status: 'invalid', validationError, label: null }
  if (value.trim() === '') return { ...EMPTY_ADDRESS_LABEL, value }
  return { value, status: 'valid', validationError, label: parseAddressLabel(value) }
}

/** Whether there is an address with its name, and not just the one that was to be changed. */
export function isAddressEntered({
  addressEntry: { resolvedAddress },
  addressLabel: { label },
  editedAddress: before,
}: Pick<ContactAddressFlowState, 'addressEntry' | 'addressLabel' | 'editedAddress'>): boolean {
  if (!resolvedAddress || !label) return false
  return !before || label !== before.label || !isSameAddress(resolvedAddress, before.address)
}

/** The step after the one that is done; the same state while something is missing. */
export function continueAddressFlow(state: ContactAddressFlowState): ContactAddressFlowState {
  const { status, addressEntry, addressLabel, entryMode } = state
  const isNamed = addressLabel.status === 'valid'
  const goTo = (next: AddressFlowStatus) => ({ ...state, status: next })
  if (addressEntry.status !== 'valid') return state
  switch (status) {
    case 'enteringAddress':
      if (addressLabel.status === 'invalid') return state
      return goTo(isNamed ? 'confirmationRequired' : 'namingAddress')
    case 'namingAddress':
      if (!isNamed) return state
      return goTo(entryMode === 'prefilled' ? 'reviewingAddress' : 'confirmationRequired')
    case 'reviewingAddress':
      return goTo('confirmationRequired')
    default:
      return state
  }
}

/** Nothing when the step before belongs to the host. */
export function leaveAddressStep(state: ContactAddressFlowState): ContactAddressFlowState | null {
  const isPrefilled = state.entryMode === 'prefilled'
  const previous: Record<AddressFlowStatus, AddressFlowStatus | null> = {
    selectingCurrency: null,
    enteringAddress: state.editedAddress ? null : 'selectingCurrency',
    namingAddress: isPrefilled ? null : 'enteringAddress',
    reviewingAddress: 'namingAddress',
    confirmationRequired: isPrefilled ? 'reviewingAddress' : 'enteringAddress',
    success: null,
  }
  const status = previous[state.status]
  return status && { ...state, status }
}

const steps = {
  selectingCurrency: 'currency',
  enteringAddress: 'address',
  namingAddress: 'name',
  reviewingAddress: 'review',
  confirmationRequired: 'review',
  success: 'success',
} as const
export type AddressFlowStep = (typeof steps)[AddressFlowStatus]

export function getAddressFlowStep({
  status,
}: Pick<ContactAddressFlowState, 'status'>): AddressFlowStep {
  return steps[status]
}

export function isAddressFlowInputStatus({
  status,
}: Pick<ContactAddressFlowState, 'status'>): boolean {
  return status !== 'selectingCurrency' && status !== 'success'
}
