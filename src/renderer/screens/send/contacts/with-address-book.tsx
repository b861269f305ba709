import type { ComponentType } from 'react'
import { useSendContacts } from '../flow/contacts/send-contacts.ts'
import type { AddressBook } from './address-book.ts'

/** A step that is empty without an address book. Nothing leads there then. */
export function withAddressBook(Step: ComponentType<{ addressBook: AddressBook }>): ComponentType {
  return function StepWithAddressBook() {
    const { addressBook } = useSendContacts()
    return addressBook && <Step addressBook={addressBook} />
  }
}
