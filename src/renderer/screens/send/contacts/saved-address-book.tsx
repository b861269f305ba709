import type { ComponentProps } from 'react'
import { sendFeatures } from '#core/coin-modules/send-features.ts'
import { useWalletSyncEntryPoint } from '#design/host/host.ts'
import { useContacts, useMeContact } from '#packages/contacts/entity-contact/use-contacts.ts'
import type { ContactAddressFlowState } from '#packages/contacts/flow-contacts/address-flow.ts'
import { useCreateContactDialog } from '#packages/contacts/flow-contacts/use-create-contact-dialog.ts'
import { buildContactsSearchViewModel } from '#packages/contacts/flow-contacts-list/contacts-list.ts'
import { useContactDisplayName } from '#packages/contacts/platform-contacts/contact-names.ts'
import { findNetworkCurrency } from '#packages/contacts/platform-contacts/device-target.ts'
import { AddressFlowStepContent } from '#renderer/screens/contact-pieces/add-address/address-flow-step-content.tsx'
import { useAddressSaving } from '#renderer/screens/contact-pieces/add-address/use-address-saving.ts'
import { AddContactForm } from '#renderer/screens/contact-pieces/add-contact/add-contact-form.tsx'
import { useContactCreation } from '#renderer/screens/contact-pieces/add-contact/use-contact-creation.ts'
import { useContactsDevicePort } from '#renderer/screens/contact-pieces/intents/use-contacts-device-port.ts'
import { DeviceIntentExecutorDialog } from '#renderer/screens/device-intents/executor/device-intent-executor-dialog.tsx'
import type { AddressBook } from './address-book.ts'

/** Saves recipients in the store, after the device has confirmed them. */
export const savedAddressBook: Omit<AddressBook, 'analyticsProperties'> = {
  useSyncEntryPoint: () =>
    useWalletSyncEntryPoint({
      entryPoint: 'sendFlow',
      needEligibleDevice: true,
      onboardingNewDevice: true,
    }),

  useNewContact: ({ onSaveSuccess }) =>
    useCreateContactDialog({ contactCreation: useContactCreation(), onSaveSuccess }),
  ContactForm: AddContactForm,

  useContactsList(query) {
    const [me, contacts, nameContact] = [useMeContact(), useContacts(), useContactDisplayName()]
    return buildContactsSearchViewModel(me, contacts, query, nameContact)
  },

  useAddressFlow({ address, currencyId, onSaved }) {
    const { port, dieProps } = useContactsDevicePort()
    const { state, startForContact, ...flow } = useAddressSaving({ port, onSaved })
    const network = findNetworkCurrency(currencyId)
    return {
      ...flow,
      addressPhase: state
        ? {
            ...flow,
            state,
            supportsDomain: network !== undefined && sendFeatures.supportsDomain(network),
            dieProps,
          }
        : undefined,
      startForContact: ({ id }) =>
        void startForContact({ contactId: id, prefilled: { currencyId, address } }),
    }
  },

  AddressForm: ({ state, ...form }) => (
    <AddressFlowStepContent {...form} state={state as ContactAddressFlowState} />
  ),
  DeviceIntent: props => (
    <DeviceIntentExecutorDialog {...(props as ComponentProps<typeof DeviceIntentExecutorDialog>)} />
  ),
}
