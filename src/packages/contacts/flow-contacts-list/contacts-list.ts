import { groupBy } from '#core/collections/group-by.ts'
import type { Contact } from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import { getNameInitial, type Named } from '../platform-contacts/contact-names.ts'

export type ContactListItem = {
  contactId: string
  name: string
  isMe: boolean
  initial: string
  addressCount: number
}
/** Names that begin with no letter have the empty title, and come first. */
export type ContactsSection = { title: string; data: ContactListItem[] }

type Populated = {
  displayMode: 'populated'
  savedContacts: ContactListItem[]
  sections: ContactsSection[]
}
export type ContactsListViewModel =
  (Populated & { me: ContactListItem }) | { displayMode: 'empty'; me: ContactListItem }
export type ContactsSearchViewModel =
  | (Populated & { status: 'results'; me?: ContactListItem })
  | { displayMode: 'empty'; status: 'no-results' }

export function buildContactsListViewModel(
  me: Contact,
  contacts: readonly Contact[],
): ContactsListViewModel {
  const saved = listSaved(contacts)
  return saved.length > 0
    ? { ...populate(saved), me: toItem(me) }
    : { displayMode: 'empty', me: toItem(me) }
}

export function buildContactsSearchViewModel(
  me: Contact,
  contacts: readonly Contact[],
  input: string,
  nameContact: (contact: Named) => string,
): ContactsSearchViewModel {
  const query = input.trim().toLowerCase()
  const saved = listSaved(contacts, query)
  const isMeFound = [nameContact(me), me.name].some(name => name.toLowerCase().includes(query))
  if (query !== '' && saved.length === 0 && !isMeFound)
    return { displayMode: 'empty', status: 'no-results' }
  return { ...populate(saved), status: 'results', ...(isMeFound && { me: toItem(me) }) }
}

type AnyViewModel = ContactsListViewModel | ContactsSearchViewModel

export function isPopulatedViewModel<Model extends AnyViewModel>(
  model: Model,
): model is Extract<Model, { displayMode: 'populated' }> {
  return model.displayMode === 'populated'
}

export function isNoResultsViewModel(model: AnyViewModel): boolean {
  return 'status' in model && model.status === 'no-results'
}

export function groupContactsByInitial(items: readonly ContactListItem[]): ContactsSection[] {
  return [...groupBy(items, ({ initial }) => initial)]
    .map(([title, data]) => ({ title, data }))
    .sort((a, b) => a.title.localeCompare(b.title))
}

function populate(savedContacts: ContactListItem[]): Populated {
  const sections = groupContactsByInitial(savedContacts)
  return { displayMode: 'populated', savedContacts, sections }
}

function listSaved(contacts: readonly Contact[], query = ''): ContactListItem[] {
  return contacts
    .filter(({ name, isMe }) => !isMe && name.toLowerCase().includes(query))
    .sort((a, b) => a.name.localeCompare(b.name))
    .map(toItem)
}

function toItem({ id, name, isMe, addresses }: Contact): ContactListItem {
  const initial = getNameInitial(name)
  return { contactId: id, name, isMe, initial, addressCount: addresses.length }
}
