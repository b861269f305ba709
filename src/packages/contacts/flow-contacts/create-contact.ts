import type { Dispatch, UnknownAction } from '@reduxjs/toolkit'
import { parseContact } from '#packages/contacts/entity-contact/contact-schemas.ts'
import { addContact } from '#packages/contacts/entity-contact/contacts.slice.ts'
import type { Contact } from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'

type Ports = { dispatch: Dispatch<UnknownAction>; generateId(): string }
export type ContactCreation = ReturnType<typeof createContactUseCase>

export function createContactUseCase({ dispatch, generateId }: Ports) {
  return {
    async createContact({ name }: { name: string }): Promise<Contact> {
      const contact = parseContact({
        id: `contact-${generateId()}`,
        name,
        addresses: [],
        isMe: false,
      })
      dispatch(addContact(contact))
      return contact
    },
  }
}
