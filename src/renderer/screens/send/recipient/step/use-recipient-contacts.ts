import { useMemo } from 'react'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import {
  getBaseCurrencyId,
  type SendContact,
} from '#packages/contacts/platform-contacts/find-contact.ts'
import { useSendContacts } from '../../flow/contacts/send-contacts.ts'
import { useSendFlowState } from '../../flow/flow-context.tsx'

/** The contacts who can be paid on the network, each with their addresses there. */
export function useRecipientContacts({ id: networkId }: CryptoCurrency) {
  const { isEnabled, contacts, admits } = useSendContacts()
  const { text, selectedContactId } = useSendFlowState().recipientSearch
  const hasAddressBook = isEnabled && (admits?.(networkId) ?? true)
  const contactsOnNetwork = useMemo(
    () => (hasAddressBook ? contacts.flatMap(contact => keepNetwork(contact, networkId)) : []),
    [hasAddressBook, contacts, networkId],
  )
  const typedName = text.trim().toLowerCase()
  return {
    isEnabled,
    hasAddressBook,
    contactsOnNetwork,
    selectedContact: contactsOnNetwork.find(({ id }) => id === selectedContactId),
    contactOfTypedName: typedName
      ? contactsOnNetwork.find(({ name }) => name.trim().toLowerCase().startsWith(typedName))
      : undefined,
  }
}

function keepNetwork(contact: SendContact, networkId: string): SendContact[] {
  const addresses = (contact.addresses ?? []).filter(
    ({ currencyId }) => getBaseCurrencyId(currencyId) === networkId,
  )
  return addresses.length > 0 ? [{ ...contact, addresses }] : []
}
