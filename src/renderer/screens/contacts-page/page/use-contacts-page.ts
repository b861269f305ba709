import { useEffect, useEffectEvent, useState } from 'react'
import { useLocation } from 'react-router'
import { useContacts, useMeContact } from '#packages/contacts/entity-contact/use-contacts.ts'
import { useCreateContactDialog } from '#packages/contacts/flow-contacts/use-create-contact-dialog.ts'
import {
  buildContactDetailViewModel,
  type ContactAddressGroup,
} from '#packages/contacts/flow-contacts-list/contact-detail.ts'
import { networkIdResolver } from '#packages/contacts/flow-contacts-list/contact-network.ts'
import {
  CONTACTS_ANALYTICS,
  trackAddAddressClicked,
  trackContactRowClicked,
  trackContactsPage,
  trackQuickAction,
  useAddContactAnalytics,
} from '#packages/contacts/flow-contacts-list/contacts-analytics.ts'
import {
  buildContactsListViewModel,
  buildContactsSearchViewModel,
} from '#packages/contacts/flow-contacts-list/contacts-list.ts'
import { useContactDisplayName } from '#packages/contacts/platform-contacts/contact-names.ts'
import type { Contact } from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import { useContactCreation } from '#renderer/screens/contact-pieces/add-contact/use-contact-creation.ts'
import { useContactsAnalytics } from '#renderer/screens/contact-pieces/analytics/use-contacts-analytics.ts'
import { useContactsDevicePort } from '#renderer/screens/contact-pieces/intents/use-contacts-device-port.ts'
import { useContactsFeatureIntroduction } from '#renderer/screens/contact-pieces/introduction/use-contacts-feature-introduction.ts'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import { useAddressDialog } from '../add-address/use-address-dialog.ts'
import { useAddressDetail } from '../detail/use-address-detail.ts'
import { useConfirmedDeletion } from '../editing/use-confirmed-deletion.ts'
import { useContactEditPorts } from '../editing/use-contact-edit-ports.ts'
import { useContactRenaming } from '../editing/use-contact-renaming.ts'
import type { ContactsPageProps } from './contacts-page.tsx'
import { useSyncedChanges } from './use-synced-changes.ts'
import { useWalletSyncStatus } from './use-wallet-sync-status.ts'

const { button, pageName, source } = CONTACTS_ANALYTICS

export function useContactsPage(): ContactsPageProps {
  const talisoSyncStatus = useWalletSyncStatus()
  const featureIntroduction = useContactsFeatureIntroduction()
  const { request, talisoSyncIntroduction } = useSyncedChanges(
    talisoSyncStatus,
    featureIntroduction.isRequested,
  )
  const analytics = useContactsAnalytics()
  const reportPage = useEffectEvent(() =>
    trackContactsPage(analytics, pageName.CONTACTS, source.ENTRY),
  )
  useEffect(() => reportPage(), [])

  const me = useMeContact()
  // Other pages may lead to one contact.
  const [selectedId, select] = useState<string>(useLocation().state?.contactId ?? me.id)
  // It may have been deleted on another computer.
  const contact = useContacts().find(({ id }) => id === selectedId) ?? me
  const addressGroups = groupAddresses(contact)

  const { port, dieProps } = useContactsDevicePort({ leavesMismatchToCaller: true })
  const ports = useContactEditPorts(port)
  const addContact = useAddContact(select)
  const addresses = useAddressDialog(port)
  const renaming = useContactRenaming(contact, ports)
  const deletion = useConfirmedDeletion(() => ports.deletion.deleteContact(contact.id))
  const detail = useAddressDetail({ contact, addressGroups, request, edit: addresses.startEditing })

  const openAccounts = useWayTo('/cryptos')
  function open(contactId: string): void {
    trackContactRowClicked(analytics, contactId, me.id)
    trackContactsPage(analytics, pageName.CONTACT_DETAIL, source.LIST)
    select(contactId)
  }
  return {
    ...useList(),
    selectedContactId: contact.id,
    onOpenMe: open,
    onOpenContact: open,
    onAddContact: () => request(addContact.onOpen),
    talisoSyncStatus,
    featureIntroduction,
    talisoSyncIntroduction,
    detail: {
      contact,
      addressGroups,
      onAddressRowPress: ({ addressId }) => detail.open(addressId),
      onAddAddress() {
        trackAddAddressClicked(analytics, contact.id, me.id)
        request(() => addresses.startForContact(contact.id))
      },
      detailActions: {
        canDelete: !contact.isMe,
        onEdit() {
          trackQuickAction(analytics, button.editContact)
          request(renaming.open)
        },
        onDelete() {
          trackQuickAction(analytics, button.deleteContact)
          request(deletion.ask)
        },
      },
      ...(contact.isMe &&
        openAccounts && {
          talisoWalletAccountsIntent: { type: 'open-wallet-accounts' },
          onTalisoWalletAccountsPress: openAccounts,
        }),
    },
    addContactDialog: addContact,
    addressDetailDialog: detail.dialog,
    addAddressFlowDialog: addresses.dialog,
    editDeleteDialogs: {
      renameDialog: renaming.renameDialog,
      signerMismatchDialog: renaming.signerMismatchDialog,
      deleteDialog: deletion.dialog,
    },
    addressDetailActionsDialogs: {
      deleteDialog: detail.deleteDialog,
      signerMismatchDialog: addresses.signerMismatchDialog,
    },
    dieProps,
  }
}

function useList() {
  const [searchQuery, onSearchInputChange] = useState('')
  const [me, contacts, nameContact] = [useMeContact(), useContacts(), useContactDisplayName()]
  const viewModel = searchQuery.trim()
    ? buildContactsSearchViewModel(me, contacts, searchQuery, nameContact)
    : buildContactsListViewModel(me, contacts)
  return { viewModel, searchQuery, onSearchInputChange }
}

function useAddContact(select: (contactId: string) => void) {
  const contactCreation = useContactCreation()
  const reported = useAddContactAnalytics(useContactsAnalytics(), ({ id }) => select(id))
  return useCreateContactDialog({ contactCreation, ...reported })
}

function groupAddresses(contact: Contact): ContactAddressGroup[] | undefined {
  if (contact.addresses.length === 0) return undefined
  return buildContactDetailViewModel(contact, networkIdResolver).addressGroups
}
