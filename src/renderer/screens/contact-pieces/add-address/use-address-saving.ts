import { useEffect, useEffectEvent, useRef } from 'react'
import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import {
  contactAddressSelector,
  contactByIdSelector,
  updateAddress,
} from '#packages/contacts/entity-contact/contacts.slice.ts'
import type { ContactAddressFlowState } from '#packages/contacts/flow-contacts/address-flow.ts'
import { saveContactAddress } from '#packages/contacts/flow-contacts/save-contact-address.ts'
import { useContactAddressFlow } from '#packages/contacts/flow-contacts/use-contact-address-flow.ts'
import {
  CONTACTS_ANALYTICS,
  withSaveAddressButton,
} from '#packages/contacts/flow-contacts-list/contacts-analytics.ts'
import type {
  Contact,
  ContactAddress,
} from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import { resolveAnalyticsAsset } from '../analytics/resolve-analytics-asset.ts'
import { useContactsAnalytics } from '../analytics/use-contacts-analytics.ts'
import type { ContactsDeviceIntentPort } from '../intents/use-contacts-device-port.ts'
import { getContactsChainConfig } from './savable-networks.ts'
import { useContactAddressValidation } from './validate-contact-address.ts'

type Options = {
  port: ContactsDeviceIntentPort
  /** The user has left the device, or it refused. */
  onFailed?(error: unknown): void
  onSaved?(contactId: string): void
}

/** The steps of an address, from its entry to its place in the address book. */
export function useAddressSaving({ port, onFailed, onSaved }: Options) {
  const flow = useContactAddressFlow(useContactAddressValidation())
  const handleSaveContactAddress = useSaveContactAddress(port)

  const save = useEffectEvent(async (state: ContactAddressFlowState) => {
    try {
      await handleSaveContactAddress(state)
      flow.onConfirmationEnded(true)
      onSaved?.(state.contactId)
    } catch (error) {
      flow.onConfirmationEnded(false)
      onFailed?.(error)
    }
  })
  const confirmed = flow.state?.status === 'confirmationRequired' ? flow.state : undefined
  useEffect(() => {
    if (confirmed) void save(confirmed)
  }, [confirmed])
  return flow
}

/** One at a time. Nothing is stored unless the device has confirmed it. */
function useSaveContactAddress(port: ContactsDeviceIntentPort) {
  const { dispatch, getState } = useAppStore()
  const { trackEvent } = useContactsAnalytics()
  const running = useRef<Promise<void>>(undefined)

  async function add(contact: Contact, entry: Entry): Promise<void> {
    const { event, flow, page, source } = CONTACTS_ANALYTICS
    const { currencyId, label, address, inputMethod } = entry
    const asset = await resolveAnalyticsAsset(currencyId, getCryptoAssetsStore())
    const properties = { source: source.ADD_ADDRESS, ...asset, inputMethod, flow: flow.CONTACTS }
    trackEvent(
      event.BUTTON_CLICKED,
      withSaveAddressButton(properties, { page: page.CONTACT_DETAIL }),
    )
    const config = getContactsChainConfig(currencyId)
    const request = { contact, currencyId, label, address }
    const registered = await port.registerExternalAddress({ ...request, config })
    saveContactAddress(dispatch, { ...request, registered })
    trackEvent(event.ADDRESS_ADDED, { ...properties, isEns: inputMethod === 'ens' })
  }

  async function change(contact: Contact, before: ContactAddress, entry: Entry): Promise<void> {
    const { event, flow, source } = CONTACTS_ANALYTICS
    const { address, label } = entry
    const config = getContactsChainConfig(before.currencyId)
    const device = await port.editExternalAddress({
      contact,
      entry: before,
      address,
      label,
      config,
    })
    if (!contactAddressSelector(getState(), contact.id, before.id)) throw goneError()
    const changed = { ...before, address, label, device }
    dispatch(updateAddress({ contactId: contact.id, address: changed }))
    const asset = await resolveAnalyticsAsset(before.currencyId, getCryptoAssetsStore())
    trackEvent(event.ADDRESS_EDITED, { source: source.EDIT_ADDRESS, ...asset, flow: flow.CONTACTS })
  }

  return (state: ContactAddressFlowState): Promise<void> => {
    const { contactId, editedAddress } = state
    const contact = contactByIdSelector(getState(), contactId)
    const before = editedAddress && contactAddressSelector(getState(), contactId, editedAddress.id)
    const entry = readEntry(state)
    if (!contact || !entry || (editedAddress && !before)) return Promise.reject(goneError())
    running.current ??= (before ? change(contact, before, entry) : add(contact, entry)).finally(
      () => {
        running.current = undefined
      },
    )
    return running.current
  }
}

/** Another installation may have deleted it meanwhile. */
const goneError = () => new Error('The contact is no longer there')

type Entry = { currencyId: string; label: string; address: string; inputMethod: string }

function readEntry({
  currencyId,
  addressEntry,
  addressLabel,
}: ContactAddressFlowState): Entry | undefined {
  const { resolvedAddress: address, inputMethod } = addressEntry
  const { label } = addressLabel
  if (!currencyId || !address || !label) return undefined
  return { currencyId, label, address, inputMethod: inputMethod ?? 'manual' }
}
