import { createSelector } from '@reduxjs/toolkit'
import { useSelector } from 'react-redux'
import type { Contact } from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import { contactsSelector, defaultMeContact } from './contacts.slice.ts'
import { toShownName } from './name-rules.ts'

/** The entries stay as they are: installations that correct each other would never come to rest. */
const shownContactsSelector = createSelector([contactsSelector], contacts =>
  contacts.map(withShownNames),
)

function withShownNames(contact: Contact): Contact {
  const { name, addresses } = contact
  const isFine = [name, ...addresses.map(({ label }) => label)].every(
    text => toShownName(text) === text,
  )
  if (isFine) return contact
  return {
    ...contact,
    name: toShownName(name),
    addresses: addresses.map(address => ({ ...address, label: toShownName(address.label) })),
  }
}

/** For screens. */
export function useContacts(): readonly Contact[] {
  return useSelector(shownContactsSelector)
}

export function useMeContact(): Contact {
  return useContacts().find(({ isMe }) => isMe) ?? defaultMeContact
}
