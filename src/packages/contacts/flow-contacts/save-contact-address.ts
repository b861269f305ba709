import type { Dispatch, UnknownAction } from '@reduxjs/toolkit'
import { parseContactAddress } from '#packages/contacts/entity-contact/contact-schemas.ts'
import { addAddress } from '#packages/contacts/entity-contact/contacts.slice.ts'
import type {
  AddressDeviceContext,
  Contact,
  ContactDeviceCredentials,
} from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'

/** What comes of the registration on the device. */
export type RegisteredAddress = {
  addressDeviceContext: AddressDeviceContext
  deviceCredentials: ContactDeviceCredentials
}

type NewAddress = {
  /** As it was when the device was asked. */
  contact: Pick<Contact, 'id' | 'name'>
  currencyId: string
  label: string
  address: string
  registered: RegisteredAddress
}

export function saveContactAddress(
  dispatch: Dispatch<UnknownAction>,
  { contact, currencyId, label, address, registered }: NewAddress,
): void {
  const { addressDeviceContext: device, deviceCredentials } = registered
  const id = `address-${crypto.randomUUID()}`
  dispatch(
    addAddress({
      contactId: contact.id,
      name: contact.name,
      address: parseContactAddress({ id, currencyId, label, address, device }),
      deviceCredentials,
    }),
  )
}
