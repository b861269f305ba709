import type { Operation } from '#core/model/operation.ts'
import { toComparableAddress } from '#packages/contacts/entity-contact/same-address.ts'
import type {
  Contact,
  ContactAddress,
} from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import { getBaseCurrencyId } from '../../contacts/platform-contacts/find-contact.ts'

/** A line of the user's history. */
export type HistoryRow = {
  operation: Pick<Operation, 'type' | 'date' | 'senders' | 'recipients'>
  currency: { id: string }
}

export type PayContactRow = { contact: Contact; transactionCount: number }

type Tally = { transactionCount: number; lastSentAt: number }

/**
 * Whom the user can pay, the most recently paid first. An address may be saved for a coin and paid in
 * a token, so what counts is the network.
 */
export function listPayContacts(
  contacts: readonly Contact[],
  history: Iterable<HistoryRow>,
): PayContactRow[] {
  // The user's own contact is there from the beginning, and is nobody to pay before it has an address.
  const shown = contacts.filter(({ isMe, addresses }) => !isMe || addresses.length > 0)
  const tallies = new Map<Contact, Tally>(
    shown.map(contact => [contact, { transactionCount: 0, lastSentAt: 0 }]),
  )
  const owners = indexAddresses(shown)
  for (const row of history) {
    const { type, date } = row.operation
    for (const contact of findOthers(row, owners)) {
      const tally = tallies.get(contact) as Tally
      tally.transactionCount++
      if (type === 'OUT') tally.lastSentAt = Math.max(tally.lastSentAt, date.getTime())
    }
  }
  return [...tallies]
    .reverse() // those who were never paid: the newest contact first
    .sort(([, a], [, b]) => b.lastSentAt - a.lastSentAt)
    .map(([contact, { transactionCount }]) => ({ contact, transactionCount }))
}

/** What the user and the contact have paid each other. */
export function filterContactOperations<Row extends HistoryRow>(
  contact: Contact,
  history: readonly Row[],
): Row[] {
  const owners = indexAddresses([contact])
  return history.filter(row => findOthers(row, owners).size > 0)
}

/** Those on the other side of a payment. */
function findOthers(
  { operation, currency }: HistoryRow,
  owners: ReadonlyMap<string, Contact[]>,
): Set<Contact> {
  const { type, senders, recipients } = operation
  const others = type === 'IN' ? senders : type === 'OUT' ? recipients : []
  return new Set(
    others.flatMap(address => owners.get(keyOf({ currencyId: currency.id, address })) ?? []),
  )
}

/** Once for all operations: there may be 100,000. */
function indexAddresses(contacts: readonly Contact[]): Map<string, Contact[]> {
  const owners = new Map<string, Contact[]>()
  for (const contact of contacts) {
    for (const address of contact.addresses) {
      const key = keyOf(address)
      owners.set(key, [...(owners.get(key) ?? []), contact])
    }
  }
  return owners
}

const keyOf = ({ currencyId, address }: Pick<ContactAddress, 'currencyId' | 'address'>): string =>
  `${getBaseCurrencyId(currencyId)} ${toComparableAddress(address)}`
