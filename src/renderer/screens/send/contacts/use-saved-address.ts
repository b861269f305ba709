import {
  useSendFlowActions,
  useSendFlowNavigation,
  useSendFlowState,
} from '../flow/flow-context.tsx'
import { useFlowSession } from '../flow/session/flow-session.ts'
import type { AddressBook, AddressFlow, AddressRequest } from './address-book.ts'

/** Saves the address that is being paid, and comes back with the contact who has it now. */
export function useSavedAddress(
  addressBook: AddressBook,
  contactType: AddressRequest['contactType'],
): AddressFlow {
  const { account, recipient } = useSendFlowState().state
  const { transaction } = useSendFlowActions()
  const { navigation } = useSendFlowNavigation()
  const { markContactSaved } = useFlowSession()
  return addressBook.useAddressFlow({
    contactType,
    address: recipient?.address ?? '',
    currencyId: account.currency?.id ?? '',
    onSaved(contactId) {
      markContactSaved()
      if (recipient) transaction.setRecipient({ ...recipient, contactId })
      navigation.goToStep('RECIPIENT')
    },
  })
}
