import { useMemo, useState } from 'react'
import { useNavigate } from 'react-router'
import { useContacts } from '#packages/contacts/entity-contact/use-contacts.ts'
import { useCreateContactDialog } from '#packages/contacts/flow-contacts/use-create-contact-dialog.ts'
import { listPayContacts } from '#packages/pay/flow-pay-contacts/pay-contacts.ts'
import type {
  Contact,
  ContactAddress,
} from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import { useContactCreation } from '#renderer/screens/contact-pieces/add-contact/use-contact-creation.ts'
import { useContactsDevicePort } from '#renderer/screens/contact-pieces/intents/use-contacts-device-port.ts'
import { useAddressDialog } from '#renderer/screens/contacts-page/add-address/use-address-dialog.ts'
import { useSyncedChanges } from '#renderer/screens/contacts-page/page/use-synced-changes.ts'
import { useWalletSyncStatus } from '#renderer/screens/contacts-page/page/use-wallet-sync-status.ts'
import type { HistoryOperationRow } from '#renderer/screens/history/rows/history-operation-row.ts'
import { useHistoryOperations } from '#renderer/screens/history/rows/use-history-operations.ts'
import { useReadHistories } from '#renderer/screens/history/rows/use-read-histories.ts'
import { makeBackPathState } from '#renderer/shell/routes/back-path.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

export type PayContactsModel = ReturnType<typeof usePayContacts>

/** The address book as the people whom the user can pay. */
export function usePayContacts(payAddress: (address: ContactAddress) => void) {
  const navigate = useNavigate()
  const contacts = useContacts()
  const history = useHistory()
  const rows = useMemo(() => listPayContacts(contacts, history ?? []), [contacts, history])
  const { request, talisoSyncIntroduction } = useSyncedChanges(useWalletSyncStatus(), false)
  const addContact = useCreateContactDialog({
    contactCreation: useContactCreation(),
    // The next thing that a new contact needs is an address.
    onSaveSuccess: viewContact,
  })
  const { port, dieProps } = useContactsDevicePort({ leavesMismatchToCaller: true })
  const newAddress = useAddressDialog(port)
  const [chosen, choose] = useState<Contact>()

  function viewContact({ id }: Contact): void {
    void navigate('/contacts', { state: { contactId: id } })
  }

  const addAddress = ({ id }: Contact) => request(() => newAddress.startForContact(id))

  return {
    rows,
    /** The numbers of transactions are known. */
    areCounted: history !== undefined,
    viewContact,
    viewTransactions: ({ id }: Contact) =>
      void navigate(
        `/history?${new URLSearchParams({ contactId: id })}`,
        makeBackPathState('historyBackPath', '/paytab'),
      ),
    viewAll: () => void navigate('/contacts'),
    addContactDialog: addContact,
    requestAddContact: () => request(addContact.onOpen),
    talisoSyncIntroduction,
    pay(contact: Contact): void {
      const [address, ...others] = contact.addresses
      if (!address) addAddress(contact)
      else if (others.length === 0) payAddress(address)
      else choose(contact)
    },
    addressPicker: {
      contact: chosen,
      onClose: () => choose(undefined),
      onSelectAddress(address: ContactAddress) {
        choose(undefined)
        payAddress(address)
      },
      onAddNewAddress() {
        choose(undefined)
        if (chosen) addAddress(chosen)
      },
    },
    newAddress: { ...newAddress, dieProps },
  }
}

/** Nothing until the histories are read, which takes a moment after the start. */
function useHistory(): HistoryOperationRow[] | undefined {
  const areRead = useReadHistories()
  const accounts = useAppSelector(accountsSelector)
  const rows = useHistoryOperations(areRead ? accounts : none)
  return areRead ? rows : undefined
}

const none: never[] = []
