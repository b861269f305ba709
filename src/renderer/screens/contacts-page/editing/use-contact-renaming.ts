import { useState } from 'react'
import {
  isValidContactName,
  MAX_NAME_LENGTH,
  validateContactName,
} from '#packages/contacts/entity-contact/name-rules.ts'
import { useContacts } from '#packages/contacts/entity-contact/use-contacts.ts'
import type { Contact } from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import { ContactSignerMismatchError } from '#renderer/screens/contact-pieces/intents/use-contacts-device-port.ts'
import { useEditUiState } from '#renderer/screens/contact-pieces/intents/use-edit-ui-state.ts'
import type { RenameContactDialogProps } from './rename-contact-dialog.tsx'
import type { useContactEditPorts } from './use-contact-edit-ports.ts'

type Ports = Pick<ReturnType<typeof useContactEditPorts>, 'edit'>

export function useContactRenaming(contact: Contact, { edit }: Ports) {
  const ui = useEditUiState()
  const [renamedId, setRenamedId] = useState<string>()
  const [draftName, setDraftName] = useState('')
  const [isSaving, setSaving] = useState(false)
  const others = useContacts().filter(({ id }) => id !== contact.id)
  const names = others.map(({ name }) => name)

  async function save(): Promise<void> {
    setSaving(true)
    try {
      await edit.renameContact({ contactId: contact.id, name: draftName })
      ui.resetEditUiState()
    } catch (error) {
      // Every other failure was shown where it happened, and the name is still in the dialog.
      if (error instanceof ContactSignerMismatchError) ui.openSignerMismatchDialog()
    } finally {
      setSaving(false)
    }
  }

  const isChanged = draftName.trim() !== contact.name
  const renameDialog: RenameContactDialogProps = {
    // Another installation may delete the contact meanwhile, and the page shows another one.
    isOpen: ui.editUiState === 'edit-open' && renamedId === contact.id,
    isConfirmEnabled: isChanged && isValidContactName(draftName, names) && !isSaving,
    isSaving,
    draftName,
    invalidNameError: validateContactName(draftName, names),
    isDeviceRequired: contact.addresses.length > 0,
    onClose: ui.onEditClose,
    onDraftNameChange: text => setDraftName(text.slice(0, MAX_NAME_LENGTH)),
    onConfirm: () => void save(),
  }
  return {
    open() {
      setRenamedId(contact.id)
      setDraftName(contact.name)
      ui.openEditDialog()
    },
    renameDialog,
    signerMismatchDialog: {
      isOpen: ui.editUiState === 'signer-mismatch',
      onConnectDifferentDevice: ui.onConnectDifferentDevice,
      onCancel: ui.onSignerMismatchCancel,
    },
  }
}
