import {
  type AddressLabelErrorName,
  ContactAddressLabelTooLongError,
  type ContactNameErrorName,
  DuplicateContactAddressLabelError,
  DuplicateContactNameError,
  InvalidContactAddressLabelError,
  InvalidContactNameError,
} from './contact-errors.ts'

/** The device shows names and labels, and takes no more than this. */
export const MAX_NAME_LENGTH = 32

/** Printable ASCII. */
const PLAIN_TEXT = /^[\x20-\x7e]*$/

export function isContactName(name: string): boolean {
  return PLAIN_TEXT.test(name) && name.length <= MAX_NAME_LENGTH && name.trim() !== ''
}

/**
 * As a name or a label is shown that another installation has written. A question mark stands for
 * what may not be in it: without a trace, the name could pass for somebody else's.
 */
export function toShownName(name: string): string {
  if (isContactName(name)) return name
  return (
    name
      .replace(/[^\x20-\x7e]+/g, '?')
      .slice(0, MAX_NAME_LENGTH)
      .trim() || '?'
  )
}

/** A text that is empty, or only spaces, has no error yet but is no name either. */
export function validateContactName(
  input: unknown,
  existingNames: readonly string[] = [],
): ContactNameErrorName | null {
  if (typeof input !== 'string') return 'InvalidContactNameError'
  const name = normalize(input)
  if (name === '') return null
  if (!isContactName(name)) return 'InvalidContactNameError'
  const isTaken = existingNames.some(other => fold(normalize(other)) === fold(name))
  return isTaken ? 'DuplicateContactNameError' : null
}

export function isValidContactName(input: unknown, existingNames?: readonly string[]): boolean {
  return validateContactName(input, existingNames) === null && normalize(String(input)) !== ''
}

export function parseContactName(input: unknown, existingNames?: readonly string[]): string {
  const error = validateContactName(input, existingNames)
  if (error === 'DuplicateContactNameError') throw new DuplicateContactNameError()
  const name = normalize(String(input))
  if (error || name === '') throw new InvalidContactNameError()
  return name
}

export function findLabelError(
  label: string,
): Exclude<AddressLabelErrorName, 'DuplicateContactAddressLabelError'> | null {
  if (label.length > MAX_NAME_LENGTH) return 'ContactAddressLabelTooLongError'
  const isValid = PLAIN_TEXT.test(label) && /[a-z0-9]/i.test(label)
  return isValid ? null : 'InvalidContactAddressLabelError'
}

/** `existingLabels` are those of the same contact's other addresses. */
export function validateAddressLabel(
  input: unknown,
  existingLabels: readonly string[] = [],
): AddressLabelErrorName | null {
  if (typeof input !== 'string') return 'InvalidContactAddressLabelError'
  const label = normalize(input)
  if (label === '') return null
  const isTaken = existingLabels.some(other => fold(other) === fold(label))
  return findLabelError(label) ?? (isTaken ? 'DuplicateContactAddressLabelError' : null)
}

const labelErrors = {
  ContactAddressLabelTooLongError,
  InvalidContactAddressLabelError,
  DuplicateContactAddressLabelError,
}

export function parseAddressLabel(input: unknown, existingLabels?: readonly string[]): string {
  const error = validateAddressLabel(input, existingLabels)
  if (error) throw new labelErrors[error]()
  const label = normalize(String(input))
  if (label === '') throw new InvalidContactAddressLabelError()
  return label
}

/** As typed texts are kept. */
const normalize = (text: string) => text.trim().normalize('NFC')
const fold = (text: string) => text.toLocaleLowerCase('en-US')
