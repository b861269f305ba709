import { useMemo } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { useContacts } from '#packages/contacts/entity-contact/use-contacts.ts'

export type Named = { name: string; isMe?: boolean | undefined }

/** The user's own contact is called as one speaks of oneself. */
export function useContactDisplayName(): (contact: Named) => string {
  const { t } = useTranslation()
  return useMemo(
    () =>
      ({ name, isMe }) => {
        if (!isMe) return name
        const own = name === 'Me' ? t('contacts.me.myAddresses') : name
        return t('contacts.detail.meDisplayName', { name: own })
      },
    [t],
  )
}

/** With its accents. Nothing when the text does not begin with a letter. */
export function getNameInitial(text: string): string {
  const [initial = ''] = /^\p{L}[\p{Mn}\p{Mc}]*/u.exec(text) ?? []
  return initial.toUpperCase()
}

/** Of the first two words, for a picture. */
export function getNameInitials(name: string): string {
  const words = name.match(/\p{L}[\p{L}\p{M}]*/gu) ?? []
  return words.slice(0, 2).map(getNameInitial).join('')
}

export type ContactsAddress = { contactId: string; contactName: string; address: string }

/** An address belongs to one contact only. */
export function useOtherContactsAddresses(
  excludedContactId: string | undefined,
): ContactsAddress[] {
  const contacts = useContacts()
  const nameContact = useContactDisplayName()
  return useMemo(
    () =>
      contacts
        .filter(({ id }) => id !== excludedContactId)
        .flatMap(contact =>
          contact.addresses.map(({ address }) => ({
            contactId: contact.id,
            contactName: nameContact(contact),
            address,
          })),
        ),
    [contacts, excludedContactId, nameContact],
  )
}
