import { useId } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import type { ContactNameErrorName } from '#packages/contacts/entity-contact/contact-errors.ts'
import { ContactNameInput } from '../pieces/contact-name-input.tsx'
import { ContactsDisclaimer } from '../pieces/contacts-disclaimer.tsx'

/** What `useCreateContactDialog` gives. */
export type AddContactFormProps = {
  isConfirmEnabled: boolean
  isSaving: boolean
  draftName: string
  invalidNameError: ContactNameErrorName | null
  onDraftNameChange(name: string): void
  onConfirm(): void
}

const errorKeys: Record<ContactNameErrorName, string> = {
  InvalidContactNameError: 'contacts.addContactDrawer.invalidNameError',
  DuplicateContactNameError: 'contacts.addContactDrawer.duplicateNameError',
}

export function AddContactForm({
  isConfirmEnabled,
  isSaving,
  draftName,
  invalidNameError,
  onDraftNameChange,
  onConfirm,
}: AddContactFormProps) {
  const { t } = useTranslation()
  const disclaimerId = useId()
  return (
    <form
      noValidate
      aria-describedby={disclaimerId}
      className="flex flex-col gap-24"
      onSubmit={event => {
        event.preventDefault()
        if (isConfirmEnabled) onConfirm()
      }}
    >
      <ContactNameInput
        value={draftName}
        placeholder={t('contacts.addContactDrawer.namePlaceholder')}
        errorMessage={invalidNameError ? t(errorKeys[invalidNameError]) : undefined}
        isEditable={!isSaving}
        onChangeName={onDraftNameChange}
      />
      <ContactsDisclaimer
        disclaimerId={disclaimerId}
        text={t('contacts.addContactDrawer.namingDisclaimer')}
      />
      {!draftName.trim() && (
        <p className="-mb-12 text-center body-3 text-muted">{t('contacts.nameMissing')}</p>
      )}
      <ActionButton
        type="submit"
        size="lg"
        isFull
        disabled={!isConfirmEnabled && !isSaving}
        loading={isSaving}
        data-testid="contacts-add-contact-save"
      >
        {t('contacts.addContact')}
      </ActionButton>
    </form>
  )
}
