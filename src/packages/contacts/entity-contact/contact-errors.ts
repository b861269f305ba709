export class ContactError extends Error {
  override readonly name: string = 'ContactError'
}

export class InvalidContactNameError extends ContactError {
  override readonly name = 'InvalidContactNameError'
  constructor() {
    super('Expected letters, spaces, or digits')
  }
}
export class DuplicateContactNameError extends ContactError {
  override readonly name = 'DuplicateContactNameError'
}
export class InvalidContactAddressLabelError extends ContactError {
  override readonly name = 'InvalidContactAddressLabelError'
}
export class DuplicateContactAddressLabelError extends ContactError {
  override readonly name = 'DuplicateContactAddressLabelError'
}
export class ContactAddressLabelTooLongError extends ContactError {
  override readonly name = 'ContactAddressLabelTooLongError'
}

export type ContactNameErrorName = 'InvalidContactNameError' | 'DuplicateContactNameError'
export type AddressLabelErrorName =
  | 'ContactAddressLabelTooLongError'
  | 'InvalidContactAddressLabelError'
  | 'DuplicateContactAddressLabelError'
