import { useState } from 'react'
import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import { deleteAddress } from '#packages/contacts/entity-contact/contacts.slice.ts'
import type { ContactAddressGroup } from '#packages/contacts/flow-contacts-list/contact-detail.ts'
import {
  CONTACTS_ANALYTICS,
  trackContactsPage,
  trackQuickAction,
} from '#packages/contacts/flow-contacts-list/contacts-analytics.ts'
import { useContactDisplayName } from '#packages/contacts/platform-contacts/contact-names.ts'
import { isContactsDeviceSupported } from '#packages/contacts/platform-contacts/device-target.ts'
import type {
  Contact,
  ContactAddress,
} from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import { getContactsChainConfig } from '#renderer/screens/contact-pieces/add-address/savable-networks.ts'
import { resolveAnalyticsAsset } from '#renderer/screens/contact-pieces/analytics/resolve-analytics-asset.ts'
import { useContactsAnalytics } from '#renderer/screens/contact-pieces/analytics/use-contacts-analytics.ts'
import { useOpenSendFlow } from '#renderer/screens/send/entry/opening/use-open-send-flow.ts'
import { SEND_FLOW_SOURCE } from '#renderer/screens/send/flow/steps.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { useConfirmedDeletion } from '../editing/use-confirmed-deletion.ts'

const { button, pageName, source } = CONTACTS_ANALYTICS

/** The device confirms a change, and must have confirmed the contact. */
const canBeConfirmed = ({ deviceCredentials }: Contact, { currencyId }: ContactAddress): boolean =>
  deviceCredentials !== undefined &&
  isContactsDeviceSupported(currencyId, getContactsChainConfig(currencyId))

type AddressDetailOptions = {
  contact: Contact
  addressGroups: ContactAddressGroup[] | undefined
  request(change: () => void): void
  edit(contactId: string, address: ContactAddress): void
}

/** One address of the contact, and what can be done with it. */
export function useAddressDetail({ contact, addressGroups, request, edit }: AddressDetailOptions) {
  const dispatch = useAppDispatch()
  const analytics = useContactsAnalytics()
  const { openSend } = useOpenSendFlow()
  const contactName = useContactDisplayName()(contact)
  const [addressId, open] = useState<string>()
  const close = () => open(undefined)
  const address = contact.addresses.find(({ id }) => id === addressId)
  const network = addressGroups?.find(({ rows }) => rows.some(row => row.addressId === addressId))
  const deletion = useConfirmedDeletion(async () => {
    if (addressId) dispatch(deleteAddress({ contactId: contact.id, addressId }))
    close()
  })

  async function report(action: string): Promise<void> {
    if (!address) return
    const { asset, network } = await resolveAnalyticsAsset(
      address.currencyId,
      getCryptoAssetsStore(),
    )
    trackQuickAction(analytics, action, asset, network)
  }

  return {
    open(id: string) {
      trackContactsPage(analytics, pageName.ADDRESS_DETAIL, source.CONTACT_DETAIL)
      open(id)
    },
    deleteDialog: deletion.dialog,
    dialog: {
      isOpen: address !== undefined && !deletion.dialog.isOpen,
      contactName,
      row: network?.rows.find(row => row.addressId === addressId),
      network,
      canSend: true,
      canEdit: address !== undefined && canBeConfirmed(contact, address),
      canDelete: true,
      onClose: close,
      onSend() {
        if (!address) return
        void report(button.send)
        close()
        openSend({
          recipient: address.address,
          skipRecipientStep: true,
          source: SEND_FLOW_SOURCE.PAY,
          currencyIds: [address.currencyId],
        })
      },
      onEdit() {
        if (!address) return
        void report(button.edit)
        request(() => {
          close()
          trackContactsPage(analytics, pageName.EDIT_ADDRESS, source.ADDRESS_DETAIL)
          edit(contact.id, address)
        })
      },
      onDelete() {
        void report(button.delete)
        request(deletion.ask)
      },
    },
  }
}
