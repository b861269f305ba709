import { useSelector } from 'react-redux'
import type { Contact } from '#packages/domain/entity-wallet-sync/contacts/contact-entries.ts'
import { contactsSelector, defaultMeContact, meContactSelector } from './contacts.slice.ts'

export function useContacts(): readonly Contact[] {
  return useSelector(contactsSelector)
}

export function useMeContact(): Contact {
  return useSelector(meContactSelector) ?? defaultMeContact
}
