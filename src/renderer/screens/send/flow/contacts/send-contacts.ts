import { createContext, use } from 'react'
import type { SendContact } from '#packages/contacts/platform-contacts/find-contact.ts'
import type { AddressBook } from '../../contacts/address-book.ts'

/** What the send flow knows of the address book. */
export type SendContacts = {
  isEnabled: boolean
  contacts: readonly SendContact[]
  /** Whether addresses of the currency can be saved; without it, all can. */
  admits?(currencyId: string): boolean
  /** With which recipients are saved. */
  addressBook?: AddressBook | undefined
}

/** As long as nobody provides an address book, nothing of it shows. */
export const SendContactsContext = createContext<SendContacts>({ isEnabled: false, contacts: [] })

export const useSendContacts = (): SendContacts => use(SendContactsContext)
