import { useTranslation } from '#core/display/use-translation.ts'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
} from '#design/norva/lists/row-parts.tsx'
import type { SendContact } from '../../flow/contacts/find-contact.ts'
import { useContactName } from './contact-name.ts'
import { ContactPicture } from './contact-picture.tsx'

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
  const nameContact = useContactName()
  return (
    <ul className="flex flex-col">
      {contacts.slice(0, Math.max(0, Math.floor(maxContacts))).map(contact => (
        <li key={contact.id}>
          <ListItem
            data-testid={`send-contact-${contact.id}`}
            onClick={() => onContactSelect(contact)}
          >
            <ListItemLeading>
              <ContactPicture name={contact.name} />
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
