import type { ReactNode } from 'react'
import { contactSchemas } from '#packages/contacts/entity-contact/contact-schemas.ts'
import { useContacts } from '#packages/contacts/entity-contact/use-contacts.ts'
import { useContactDisplayName } from '#packages/contacts/platform-contacts/contact-names.ts'
import {
  isContactsEnabledForCurrency,
  useContactsFeature,
} from '#packages/contacts/platform-contacts/contacts-feature.ts'
import { findContactForAddress } from '#packages/contacts/platform-contacts/find-contact.ts'
import { ContactAvatar } from '#renderer/screens/contact-pieces/pieces/contact-avatar.tsx'

type AddressContact = { name: string; contactId: string; rawName: string; isMe: boolean }

type AddressContactResolverProps = {
  address: string | undefined
  currencyId: string | undefined
  children(hasContact: boolean): ReactNode
}

/** Names the contact whose address it is. */
export function AddressContactResolver(props: AddressContactResolverProps) {
  const contact = useAddressContact(props.address, props.currencyId)
  return (
    <div className="flex min-w-0 flex-col items-end">
      {contact && <OperationContactChip contact={contact} />}
      <div className="w-full">{props.children(contact !== undefined)}</div>
    </div>
  )
}

export const OperationContactChip = ({
  contact: { name, contactId, rawName, isMe },
}: {
  contact: AddressContact
}) => (
  <div
    data-testid="operation-contact"
    className="flex max-w-full items-center gap-8 body-3-semi-bold text-base"
  >
    <span className="truncate">{name}</span>
    <ContactAvatar contactId={contactId} name={rawName} isMe={isMe} ariaHidden size="xs" />
  </div>
)

function useAddressContact(
  address: string | undefined,
  currencyId: string | undefined,
): AddressContact | undefined {
  const feature = useContactsFeature('desktop')
  const contacts = useContacts()
  const nameContact = useContactDisplayName()
  if (!address || !currencyId || !isContactsEnabledForCurrency(feature, currencyId))
    return undefined
  const match = findContactForAddress(contacts, address, currencyId)
  if (!match || !contactSchemas.contactId.safeParse(match.contactId).success) return undefined
  const { contactId, contactName: rawName, isMe } = match
  return { name: nameContact({ name: rawName, isMe }), contactId, rawName, isMe }
}
