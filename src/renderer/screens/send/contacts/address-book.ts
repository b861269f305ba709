import type { ComponentType } from 'react'
import type { SendContact } from '#packages/contacts/platform-contacts/find-contact.ts'

/**
 * With what the address book saves a recipient. The room of the contacts hands it over in
 * `SendContactsContext`; its members with `use` are hooks.
 */
export type AddressBook = {
  /** Leads to wallet sync, without which the contacts stay on this computer. */
  useSyncEntryPoint(): SyncEntryPoint
  useNewContact(options: { onSaveSuccess(contact: SendContact): void }): NewContact
  ContactForm: ComponentType<ContactFormProps>
  /** The contacts whose name has the query in it, or all. */
  useContactsList(query: string): ContactsListViewModel
  useAddressFlow(request: AddressRequest): AddressFlow
  AddressForm: ComponentType<AddressFormProps>
  /** Has the device register the address. */
  DeviceIntent: ComponentType<DeviceIntentProps>
  /** Sent with the events of its screens. */
  analyticsProperties: Record<string, unknown>
}

export type SyncEntryPoint = {
  shouldDisplayEntryPoint: boolean
  entryPointComponent: ComponentType<{ onPress(): void }>
  onClickEntryPoint(): void
  openDrawer(): void
}

export type ContactFormProps = {
  isConfirmEnabled: boolean
  isSaving: boolean
  draftName: string
  avatarInitial: string
  invalidNameError: 'InvalidContactNameError' | 'DuplicateContactNameError' | null
  onDraftNameChange(name: string): void
  onConfirm(): void
  reset(): void
}

export type NewContact = ContactFormProps & { onOpen(): void; onClose(): void }

export type ContactRow = { contactId: string; name: string; isMe: boolean; addressCount: number }

export type ContactsListViewModel = {
  /** The user's own. */
  me?: ContactRow | undefined
} & (
  | { displayMode: 'populated'; sections: { title: string; data: ContactRow[] }[] }
  | { displayMode: 'empty'; status?: 'no-results' | undefined }
)

export type AddressRequest = {
  contactType: 'new' | 'existing'
  address: string
  currencyId: string
  onSaved(contactId: string): void
}

export type AddressFlow = {
  /** There as long as an address is being added. */
  addressPhase?: AddressPhase | undefined
  isOpeningAddressFlow: boolean
  startForContact(contact: SendContact): void
}

export type AddressPhase = {
  /** Where the user is; only the address book reads it. */
  state: unknown
  supportsDomain: boolean
  onAddressLabelChange(label: string): void
  onContinueFromName(): void
  onContinueFromReview(): void
  /** Of the registration on the device. */
  dieProps: { enabled: boolean; [property: string]: unknown }
}

export type AddressFormProps = Omit<AddressPhase, 'dieProps'> & {
  onAddressChange(): void
  onContinueFromAddressDetails(): void
}

export type DeviceIntentProps = { sourceFlow: 'contacts'; [property: string]: unknown }
