import { isSameAddress as addressesMatch } from '#packages/contacts/entity-contact/same-address.ts'

export { addressesMatch }

/** A contact of the address book, as far as payments need it. */
export type SendContact = {
  id: string
  name: string
  /** The user's own. */
  isMe?: boolean | undefined
  addresses?: readonly SendContactAddress[] | undefined
}

export type SendContactAddress = { id: string; currencyId: string; address: string; label: string }

export type ContactAddressMatch = {
  contactId: string
  contactName: string
  isMe: boolean
  addressId: string
  addressLabel: string
  /** As it is stored. */
  address: string
}

export type FindContactOptions = {
  preferredContactId?: string | undefined
  /** The text may also be the name of a contact. */
  matchName?: boolean | undefined
}

type Match = { contact: SendContact; entry: SendContactAddress }

/** The contact behind an address, or behind what was typed in place of one. */
export function findContactForAddress(
  contacts: readonly SendContact[],
  text: string,
  currencyId: string,
  resolvedAddress?: string | null,
  { preferredContactId, matchName }: FindContactOptions = {},
): ContactAddressMatch | undefined {
  const weightOf = ({ id, isMe }: SendContact) => (id === preferredContactId ? -1 : isMe ? 1 : 0)
  const inOrder = contacts.toSorted((a, b) => weightOf(a) - weightOf(b))
  const match =
    findByAddress(inOrder, resolvedAddress || text, currencyId) ??
    (matchName && !resolvedAddress ? findByName(inOrder, text, currencyId) : undefined)
  if (!match) return undefined
  const { contact, entry } = match
  return {
    contactId: contact.id,
    contactName: contact.name,
    isMe: contact.isMe ?? false,
    addressId: entry.id,
    addressLabel: entry.label,
    address: entry.address,
  }
}

/** Of a token's id, that of its network. */
export function getBaseCurrencyId(currencyId: string): string {
  return currencyId.split('/')[0] as string
}

function findByAddress(contacts: SendContact[], address: string, currencyId: string) {
  const network = getBaseCurrencyId(currencyId)
  return findMatch(contacts, ({ addresses = [] }) =>
    addresses.find(
      entry =>
        getBaseCurrencyId(entry.currencyId) === network && addressesMatch(entry.address, address),
    ),
  )
}

/** A name only stands for an address when the contact has no other one to choose from. */
function findByName(contacts: SendContact[], text: string, currencyId: string) {
  const name = text.trim().toLowerCase()
  const network = getBaseCurrencyId(currencyId)
  return findMatch(contacts, contact => {
    if (contact.name.trim().toLowerCase() !== name) return undefined
    const entries = withoutDoubles(contact.addresses ?? [])
    return (
      onlyOne(entries.filter(entry => entry.currencyId === currencyId)) ??
      onlyOne(entries.filter(entry => getBaseCurrencyId(entry.currencyId) === network))
    )
  })
}

function findMatch(
  contacts: SendContact[],
  findEntry: (contact: SendContact) => SendContactAddress | undefined,
): Match | undefined {
  for (const contact of contacts) {
    const entry = findEntry(contact)
    if (entry) return { contact, entry }
  }
  return undefined
}

function withoutDoubles(entries: readonly SendContactAddress[]): SendContactAddress[] {
  return entries.filter(
    ({ address }, index) =>
      entries.findIndex(entry => addressesMatch(entry.address, address)) === index,
  )
}

function onlyOne<Item>(items: Item[]): Item | undefined {
  return items.length === 1 ? items[0] : undefined
}
