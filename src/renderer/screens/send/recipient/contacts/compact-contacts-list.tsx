import { useTranslation } from '#core/display/use-translation.ts'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
} from '#design/norva/lists/row-parts.tsx'
import { useContactDisplayName } from '#packages/contacts/platform-contacts/contact-names.ts'
import type { SendContact } from '#packages/contacts/platform-contacts/find-contact.ts'
import { ContactAvatar } from '#renderer/screens/contact-pieces/pieces/contact-avatar.tsx'

export type CompactContactsListProps = {
  contacts: readonly SendContact[]
  /** All of them without it. */
  maxContacts?: number | undefined
  onContactSelect(contact: SendContact): void
}

export function CompactContactsList({
  contacts,
  maxContacts = contacts.length,
  onContactSelect,
}: CompactContactsListProps) {
  const nameContact = useContactDisplayName()
  return (
    <ul className="flex flex-col">
      {contacts.slice(0, Math.max(0, Math.floor(maxContacts))).map(contact => (
        <li key={contact.id}>
          <ListItem
            data-testid={`send-contact-${contact.id}`}
            onClick={() => onContactSelect(contact)}
          >
            <ListItemLeading>
              <ContactAvatar {...contact} contactId={contact.id} ariaHidden />
            </ListItemLeading>
            <ListItemContent>
              <ListItemTitle>{nameContact(contact)}</ListItemTitle>
              <AddressSummary {...contact} />
            </ListItemContent>
          </ListItem>
        </li>
      ))}
    </ul>
  )
}

function AddressSummary({ addresses = [] }: SendContact) {
  const { t } = useTranslation()
  const [only, ...others] = addresses
  return (
    <ListItemDescription>
      {only && others.length === 0
        ? only.label
        : t('contacts.addressCount', { count: addresses.length })}
    </ListItemDescription>
  )
}
