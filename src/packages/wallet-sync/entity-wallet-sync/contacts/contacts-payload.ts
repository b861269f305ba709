import { z } from 'zod'
import { type Edits, editsSchema, enterEdits, joinEdits } from '../edits.ts'
import {
  type Contact,
  type ContactEntry,
  drawContacts,
  isSameContactEntry,
  listContactEntries,
  ME_CONTACT_ID,
} from './contact-entries.ts'

const text = z.string().min(1)
const addressSchema = z.object({
  id: text,
  currencyId: text,
  label: text,
  address: text,
  device: z.object({
    blockchainFamily: text,
    chainId: z.union([text, z.number()]),
    hmacRest: text,
  }),
})
const ownerSchema = z.object({
  name: text,
  deviceCredentials: z.object({ groupHandle: text, hmacProof: text }).optional(),
})
const entrySchema: z.ZodType<ContactEntry> = z.union([
  z.object({ contactId: text, owner: ownerSchema, address: addressSchema }),
  ownerSchema,
])
const withAddresses = ownerSchema.extend({ addresses: z.array(addressSchema) })

export const contactsDistantSchema = z.object({
  me: withAddresses,
  contactGroups: z.array(withAddresses.extend({ id: text })),
  /** Older versions carry it on unread, or drop it. */
  edits: editsSchema(entrySchema).optional(),
})
export type ContactsDistantState = z.infer<typeof contactsDistantSchema>

/** Nothing when the list is not one that may be shared. */
export function contactsToDistant(contacts: readonly Contact[]): ContactsDistantState | null {
  const [me, ...more] = contacts.filter(({ isMe }) => isMe)
  if (me?.id !== ME_CONTACT_ID || more.length > 0) return null
  const { id: _, isMe: __, ...mine } = me
  const contactGroups = contacts.filter(one => one !== me).map(({ isMe: _, ...group }) => group)
  const distant = { me: mine, contactGroups }
  return contactsDistantSchema.safeParse(distant).success ? distant : null
}

/**
 * The entries of a payload. What an older version changed has no time, and counts as edited when it
 * is first seen: it is no news when `latest`, the payload before, had it too. What an older version
 * left out was not removed.
 */
export function readDistantContacts(
  distant: ContactsDistantState | null,
  latest: ContactsDistantState | null,
  local: Edits<ContactEntry>,
): Edits<ContactEntry> {
  if (!distant) return {}
  const { edits = {} } = distant
  const seen = latest ? listEntries(latest) : {}
  const known = listContactEntries(drawContacts(distant.edits ?? local))
  const changed = Object.entries(listEntries(distant)).filter(
    ([key, entry]) =>
      !isSameContactEntry(entry, known[key]) &&
      !(local[key] && isSameContactEntry(entry, seen[key])),
  )
  if (changed.length === 0) return edits
  const values = Object.fromEntries(changed.map(([key, value]) => [key, { value }]))
  const stamped = enterEdits(joinEdits(local, edits), values)
  return {
    ...edits,
    ...Object.fromEntries(changed.map(([key]) => [key, stamped[key]])),
  } as Edits<ContactEntry>
}

function listEntries({ me, contactGroups }: ContactsDistantState): Record<string, ContactEntry> {
  return listContactEntries([
    { ...me, id: ME_CONTACT_ID, isMe: true },
    ...contactGroups.map(group => ({ ...group, isMe: false })),
  ])
}
