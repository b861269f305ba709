import {
  createSlice,
  type Dispatch,
  type MiddlewareAPI,
  type PayloadAction,
} from '@reduxjs/toolkit'
import { importWalletState } from '#core/wallet-state/wallet-state.ts'
import {
  type AddressBook,
  setAddressBookSource,
} from '#device/signer-kit-address-book/address-book.ts'
import {
  type Contact,
  type ContactAddress,
  type ContactDeviceCredentials,
  ME_CONTACT_ID,
} from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import { contactSchemas } from './contact-schemas.ts'
import { isSameAddress } from './same-address.ts'

/** The user's own contact is always there, and the first. */
export type ContactsState = { contacts: Contact[] }
export type ContactsRoot = { contacts: ContactsState }

export const defaultMeContact: Contact = {
  id: ME_CONTACT_ID,
  name: 'Me',
  addresses: [],
  isMe: true,
}
const initialState: ContactsState = { contacts: [defaultMeContact] }

type Renamed = { contactId: string; name: string; deviceCredentials?: ContactDeviceCredentials }
type Added = {
  contactId: string
  address: ContactAddress
  /** What the device gave at the registration, */
  deviceCredentials: ContactDeviceCredentials
  /** and the name that it showed then. Meanwhile the contact may have got another one. */
  name?: string
}

const slice = createSlice({
  name: 'contacts',
  initialState,
  reducers: {
    /** For what other installations did: it counts as nobody's edit here. */
    setContacts(state, { payload }: PayloadAction<readonly Contact[]>) {
      state.contacts = withMeFirst(payload, state.contacts)
    },

    addContact({ contacts }, { payload }: PayloadAction<Contact>) {
      if (!payload.isMe && !find(contacts, payload.id)) contacts.push(payload)
    },

    /** The name of a contact with addresses changes only together with its proof. */
    renameContact({ contacts }, { payload }: PayloadAction<Renamed>) {
      const { contactId, name, deviceCredentials } = payload
      const contact = find(contacts, contactId)
      if (!contact) return
      if (contact.addresses.length > 0) {
        if (!deviceCredentials) return
        contact.deviceCredentials = deviceCredentials
      } else {
        // The sync may have left one, where two installations opened a group for the contact.
        delete contact.deviceCredentials
      }
      contact.name = name
    },

    deleteContact(state, { payload }: PayloadAction<string>) {
      if (payload === ME_CONTACT_ID || !find(state.contacts, payload)) return
      state.contacts = state.contacts.filter(({ id }) => id !== payload)
    },

    addAddress({ contacts }, { payload }: PayloadAction<Added>) {
      const { address, deviceCredentials } = payload
      const known = find(contacts, payload.contactId) ?? bringBack(contacts, payload)
      if (!known || find(known.addresses, address.id)) return
      const contact = chooseGroup(contacts, known, deviceCredentials)
      const { name = contact.name } = payload
      // The proof of a name that is no longer the contact's would prove nothing.
      if (name === contact.name || !contact.deviceCredentials) {
        contact.name = name
        contact.deviceCredentials = deviceCredentials
      }
      contact.addresses.push(address)
    },

    updateAddress(
      { contacts },
      { payload }: PayloadAction<{ contactId: string; address: ContactAddress }>,
    ) {
      const { contactId, address } = payload
      const addresses = find(contacts, contactId)?.addresses ?? []
      const index = addresses.findIndex(({ id }) => id === address.id)
      const before = addresses[index]
      if (before && isProven(address, before)) addresses[index] = address
    },

    deleteAddress(
      { contacts },
      { payload }: PayloadAction<{ contactId: string; addressId: string }>,
    ) {
      const contact = find(contacts, payload.contactId)
      if (!contact || !find(contact.addresses, payload.addressId)) return
      contact.addresses = contact.addresses.filter(({ id }) => id !== payload.addressId)
      if (contact.addresses.length === 0) delete contact.deviceCredentials
    },
  },
  extraReducers: builder =>
    builder.addCase(importWalletState, (state, { payload }) => {
      const { contacts } = payload as { contacts?: unknown }
      if (!Array.isArray(contacts)) return
      const usable = contacts.flatMap(one => contactSchemas.contact.safeParse(one).data ?? [])
      state.contacts = withMeFirst(usable, state.contacts)
    }),
})

export const {
  setContacts,
  addContact,
  renameContact,
  deleteContact,
  addAddress,
  updateAddress,
  deleteAddress,
} = slice.actions

export const contacts = {
  reducerPath: slice.reducerPath,
  reducer: slice.reducer,
  middleware: lendToSigners,
} as const

export const contactsSelector = ({ contacts }: ContactsRoot) => contacts.contacts
export const meContactSelector = (state: ContactsRoot) =>
  contactsSelector(state).find(({ isMe }) => isMe)
export const contactByIdSelector = (state: ContactsRoot, contactId: string) =>
  find(contactsSelector(state), contactId)
export const contactAddressSelector = (state: ContactsRoot, contactId: string, addressId: string) =>
  find(contactByIdSelector(state, contactId)?.addresses ?? [], addressId)

function find<Item extends { id: string }>(items: readonly Item[], id: string): Item | undefined {
  return items.find(item => item.id === id)
}

function withMeFirst(contacts: readonly Contact[], before: readonly Contact[]): Contact[] {
  const isOwn = ({ isMe }: Contact) => isMe
  const me = contacts.find(isOwn) ?? before.find(isOwn) ?? defaultMeContact
  return [me, ...contacts.filter(({ id, isMe }) => !isMe && id !== me.id)]
}

/** Another installation may have deleted the contact while the device was asked. */
function bringBack(contacts: Contact[], { contactId: id, name }: Added): Contact | undefined {
  if (!name) return undefined
  contacts.push({ id, name, addresses: [], isMe: false })
  return contacts.at(-1)
}

/**
 * While the device was asked, another installation may have opened a group for the same contact. The
 * device knows no name with two groups: as `drawContacts` does, the second one becomes a contact.
 */
function chooseGroup(
  contacts: Contact[],
  contact: Contact,
  { groupHandle }: ContactDeviceCredentials,
): Contact {
  const taken = contact.addresses.length > 0 && contact.deviceCredentials?.groupHandle
  if (!taken || taken === groupHandle) return contact
  const id = `${contact.id}-${groupHandle}`
  const known = find(contacts, id)
  if (known) return known
  contacts.push({ id, name: contact.name, addresses: [], isMe: false })
  return contacts.at(-1) as Contact
}

/** An address that changed without a new proof would be shown under a name that nobody confirmed. */
function isProven(address: ContactAddress, before: ContactAddress): boolean {
  return (
    address.device.hmacRest !== before.device.hmacRest ||
    (isSameAddress(address.address, before.address) &&
      address.label === before.label &&
      address.device.blockchainFamily === before.device.blockchainFamily &&
      String(address.device.chainId) === String(before.device.chainId))
  )
}

/** Devices then show the contact's name when an address of theirs is paid. */
function lendToSigners({ getState }: MiddlewareAPI<Dispatch, ContactsRoot>) {
  setAddressBookSource(() => toAddressBook(contactsSelector(getState())))
  return (next: (action: unknown) => unknown) => next
}

/** Another installation may leave it out. The device takes nothing for it. */
const noProof: ContactDeviceCredentials = { groupHandle: '', hmacProof: '' }

export function toAddressBook(contacts: readonly Contact[]): AddressBook {
  return {
    contactGroups: contacts.map(({ name, deviceCredentials = noProof, addresses }) => ({
      contactName: name,
      ...deviceCredentials,
      externalAddresses: addresses.map(({ address, label, device }) => ({
        address,
        scope: label,
        ...device,
      })),
    })),
  }
}
