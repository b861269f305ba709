import { dequal } from 'dequal'
import { groupBy } from '#core/collections/group-by.ts'
import { type Edit, type Edits, isLater } from '../edits.ts'

export const ME_CONTACT_ID = 'contact-me'

/** What the device gave out for a contact's group: its handle, and the proof of the name. */
export type ContactDeviceCredentials = { groupHandle: string; hmacProof: string }

/** The device's proof that an address belongs to the contact's group. */
export type AddressDeviceContext = {
  blockchainFamily: string
  chainId: string | number
  hmacRest: string
}

export type ContactAddress = {
  id: string
  currencyId: string
  label: string
  address: string
  device: AddressDeviceContext
}

export type Contact = {
  id: string
  name: string
  addresses: ContactAddress[]
  deviceCredentials?: ContactDeviceCredentials
  isMe: boolean
}

/** A name with its proof: they change together. */
export type Owner = Pick<Contact, 'name' | 'deviceCredentials'>
/** An address, with the owner under whose proof the device registered it. */
export type AddressEntry = { contactId: string; owner: Owner; address: ContactAddress }
/** By contact id and by address id. */
export type ContactEntry = Owner | AddressEntry

const isAddress = (edit: Edit<ContactEntry>): edit is Edit<AddressEntry> =>
  'contactId' in edit.value

export function listContactEntries(contacts: readonly Contact[]): Record<string, ContactEntry> {
  const entries: Record<string, ContactEntry> = {}
  for (const { id, addresses, name, deviceCredentials } of contacts) {
    const owner: Owner = deviceCredentials ? { name, deviceCredentials } : { name }
    entries[id] = owner
    for (const address of addresses) entries[address.id] = { contactId: id, owner, address }
  }
  return entries
}

/** A new proof of the same name does not change an address. */
export function isSameContactEntry(a: ContactEntry | undefined, b: ContactEntry | undefined) {
  return dequal(withoutProof(a), withoutProof(b))
}

function withoutProof(entry: ContactEntry | undefined) {
  if (!entry || !('contactId' in entry)) return entry
  return { ...entry, owner: { name: entry.owner.name, group: groupOf(entry.owner) } }
}

const groupOf = ({ deviceCredentials }: Owner): string | undefined => deviceCredentials?.groupHandle

/**
 * The contacts as the entries give them, "me" first. Two installations may each have opened a group
 * on the device for one contact. The device knows no name with two groups, so they become two
 * contacts.
 */
export function drawContacts(edits: Edits<ContactEntry>): Contact[] {
  const live = Object.entries(edits)
    .filter(([, { removed }]) => !removed)
    .sort(([a], [b]) => (a < b ? -1 : 1))
  const owners = new Map<string, Edit<Owner>>()
  const addresses: Edit<AddressEntry>[] = []
  for (const [key, edit] of live) {
    if (isAddress(edit)) addresses.push(edit)
    else owners.set(key, edit as Edit<Owner>)
  }

  const groups = new Map([...owners].map(([id, { value }]) => [id, groupOf(value)]))
  const findHome = (contactId: string, group: string | undefined): string => {
    const taken = groups.get(contactId)
    if (!taken) groups.set(contactId, group)
    if (!group || !taken || taken === group) return contactId
    return findHome(`${contactId}-${group}`, group)
  }
  const homes = groupBy(addresses, ({ value: { contactId, owner } }) =>
    findHome(contactId, groupOf(owner)),
  )

  const ids = new Set([ME_CONTACT_ID, ...[...owners.keys(), ...homes.keys()].sort()])
  return [...ids].map(id => {
    const own = homes.get(id) ?? []
    const { name, deviceCredentials } = chooseOwner(owners.get(id), own)
    return {
      id,
      name,
      addresses: own.map(({ value }) => value.address),
      ...(deviceCredentials && { deviceCredentials }),
      isMe: id === ME_CONTACT_ID,
    }
  })
}

/** The latest name, but a proven one before any other. */
function chooseOwner(own: Edit<Owner> | undefined, addresses: Edit<AddressEntry>[]): Owner {
  const known = [
    ...(own ? [own] : []),
    ...addresses.map(({ value, at }): Edit<Owner> => ({ value: value.owner, at })),
  ]
  const proven = known.filter(({ value }) => value.deviceCredentials)
  const candidates = proven.length > 0 ? proven : known
  const [first] = candidates
  if (!first) return { name: 'Me' }
  return candidates.reduce((best, one) => (isLater(one, best) ? one : best), first).value
}
