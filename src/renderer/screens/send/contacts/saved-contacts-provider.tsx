import { type ReactNode, useMemo } from 'react'
import { useContacts } from '#packages/contacts/entity-contact/use-contacts.ts'
import { useContactsFeature } from '#packages/contacts/platform-contacts/contacts-feature.ts'
import { isSavable } from '#renderer/screens/contact-pieces/add-address/savable-networks.ts'
import { useContactsAnalytics } from '#renderer/screens/contact-pieces/analytics/use-contacts-analytics.ts'
import { SendContactsContext } from '../flow/contacts/send-contacts.ts'
import { savedAddressBook } from './saved-address-book.tsx'

/** The user's own address book. */
export function SavedContactsProvider({ children }: { children: ReactNode }) {
  const feature = useContactsFeature('desktop')
  const contacts = useContacts()
  const { getGlobalProperties } = useContactsAnalytics()
  const value = useMemo(
    () => ({
      isEnabled: feature.isEnabled,
      contacts,
      admits: (currencyId: string) => isSavable(feature, currencyId),
      addressBook: { ...savedAddressBook, analyticsProperties: getGlobalProperties() },
    }),
    [feature, contacts, getGlobalProperties],
  )
  return <SendContactsContext value={value}>{children}</SendContactsContext>
}
