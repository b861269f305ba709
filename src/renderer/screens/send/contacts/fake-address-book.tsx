import { useState } from 'react'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import type { SendContact } from '#packages/contacts/platform-contacts/find-contact.ts'
import type {
  AddressBook,
  AddressFormProps,
  AddressPhase,
  ContactFormProps,
  ContactRow,
  DeviceIntentProps,
} from './address-book.ts'

// Stands in for the address book, in tests and in the gallery.

const toRow = ({ id, name, isMe = false, addresses = [] }: SendContact): ContactRow => ({
  contactId: id,
  name,
  isMe,
  addressCount: addresses.length,
})

const ContactForm = ({
  draftName,
  onDraftNameChange,
  isConfirmEnabled,
  onConfirm,
}: ContactFormProps) => (
  <div className="flex flex-col gap-24">
    <TextInput
      aria-label="Name"
      value={draftName}
      onChange={({ target }) => onDraftNameChange(target.value)}
    />
    <ActionButton size="lg" isFull disabled={!isConfirmEnabled} onClick={onConfirm}>
      Add contact
    </ActionButton>
  </div>
)

const AddressForm = ({ state, onContinueFromReview }: AddressFormProps) => (
  <ActionButton size="lg" isFull onClick={onContinueFromReview}>
    Save for {String(state)}
  </ActionButton>
)

const DeviceIntent = ({ onDone }: DeviceIntentProps) => (
  <ActionButton size="lg" isFull onClick={onDone as () => void}>
    Registered
  </ActionButton>
)

/** Names every address "Wallet", and has the device register it. */
export function makeFakeAddressBook(
  contacts: readonly SendContact[],
  members: Partial<AddressBook> = {},
): AddressBook {
  return {
    useSyncEntryPoint: () => ({
      shouldDisplayEntryPoint: false,
      entryPointComponent: ({ onPress }) => (
        <ActionButton size="lg" isFull onClick={onPress}>
          Turn on wallet sync
        </ActionButton>
      ),
      onClickEntryPoint() {},
      openDrawer() {},
    }),
    useNewContact({ onSaveSuccess }) {
      const [draftName, onDraftNameChange] = useState('')
      const isTaken = contacts.some(({ name }) => name === draftName)
      return {
        draftName,
        onDraftNameChange,
        isSaving: false,
        avatarInitial: draftName.charAt(0),
        isConfirmEnabled: draftName !== '' && !isTaken,
        invalidNameError: isTaken ? 'DuplicateContactNameError' : null,
        onConfirm: () => onSaveSuccess({ id: `contact-${draftName}`, name: draftName }),
        reset: () => onDraftNameChange(''),
        onOpen() {},
        onClose() {},
      }
    },
    ContactForm,
    useContactsList(query) {
      const found = contacts.filter(({ name }) => name.toLowerCase().includes(query.toLowerCase()))
      const me = found.find(({ isMe }) => isMe)
      const data = found.filter(({ isMe }) => !isMe).map(toRow)
      if (found.length === 0) return { displayMode: 'empty', status: 'no-results' }
      return {
        displayMode: 'populated',
        me: me && toRow(me),
        sections: data.map(row => ({ title: row.name.charAt(0), data: [row] })),
      }
    },
    useAddressFlow({ onSaved }) {
      const [contact, startForContact] = useState<SendContact>()
      const [isReviewed, setReviewed] = useState(false)
      const addressPhase: AddressPhase | undefined = contact && {
        state: contact.name,
        supportsDomain: false,
        onAddressLabelChange() {},
        onContinueFromName() {},
        onContinueFromReview: () => setReviewed(true),
        dieProps: { enabled: isReviewed, onDone: () => onSaved(contact.id) },
      }
      return { addressPhase, isOpeningAddressFlow: false, startForContact }
    },
    AddressForm,
    DeviceIntent,
    analyticsProperties: {},
    ...members,
  }
}
