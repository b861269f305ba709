import { useEffect, useEffectEvent, useRef, useState } from 'react'
import {
  isValidContactName,
  MAX_NAME_LENGTH,
  parseContactName,
  validateContactName,
} from '#packages/contacts/entity-contact/name-rules.ts'
import { useContacts } from '#packages/contacts/entity-contact/use-contacts.ts'
import type { Contact } from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import { getNameInitial } from '../platform-contacts/contact-names.ts'
import type { ContactCreation } from './create-contact.ts'

type Options = {
  contactCreation: ContactCreation
  onSaveSuccess(contact: Contact): void
  callbacks?: {
    onOpen?(): void
    onClose?(): void
    onConfirm?(): void
    /** Once for each error that comes up, however long the user types on. */
    onInvalidNameErrorDisplayed?(): void
  }
}

export function useCreateContactDialog({ contactCreation, onSaveSuccess, callbacks }: Options) {
  const [draftName, setDraftName] = useState('')
  const [isSaving, setSaving] = useState(false)
  const [isOpen, setOpen] = useState(false)
  const saving = useRef(false)
  const names = useContacts().map(({ name }) => name)
  const error = validateContactName(draftName, names)
  const isNameShownAsWrong = isOpen && !isSaving && error !== null

  const reportError = useEffectEvent(() => callbacks?.onInvalidNameErrorDisplayed?.())
  useEffect(() => {
    if (isNameShownAsWrong) reportError()
  }, [isNameShownAsWrong])

  const reset = () => setDraftName('')
  function onClose(): void {
    setOpen(false)
    reset()
    callbacks?.onClose?.()
  }

  async function create(): Promise<Contact | undefined> {
    try {
      const name = parseContactName(draftName, names)
      return await contactCreation.createContact({ name })
    } catch {
      // The dialog stays open with the name that was typed.
      return undefined
    }
  }

  return {
    isOpen,
    isSaving,
    draftName,
    avatarInitial: getNameInitial(draftName.trim()),
    isConfirmEnabled: isValidContactName(draftName, names) && !isSaving,
    invalidNameError: isSaving ? null : error,
    reset,
    onClose,
    onOpen() {
      callbacks?.onOpen?.()
      setOpen(true)
    },
    onDraftNameChange(text: string) {
      if (!saving.current) setDraftName(text.slice(0, MAX_NAME_LENGTH))
    },
    async onConfirm(): Promise<Contact | undefined> {
      if (error) return undefined
      callbacks?.onConfirm?.()
      if (saving.current || !isValidContactName(draftName, names)) return undefined
      saving.current = true
      setSaving(true)
      try {
        const contact = await create()
        if (!contact) return undefined
        tell(contact)
        onClose()
        return contact
      } finally {
        // Only now: the name is taken, by the new contact itself.
        saving.current = false
        setSaving(false)
      }
    },
  }

  function tell(contact: Contact): void {
    try {
      onSaveSuccess(contact)
    } catch (thrown) {
      // The contact is there, whatever its host makes of it.
      console.error(thrown)
    }
  }
}
