import { useId } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { TalisoLogo } from '#design/norva/icons/icon-set.tsx'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import type { ContactNameErrorName } from '#packages/contacts/entity-contact/contact-errors.ts'
import { ContactNameInput } from '#renderer/screens/contact-pieces/pieces/contact-name-input.tsx'
import { ContactsDisclaimer } from '#renderer/screens/contact-pieces/pieces/contacts-disclaimer.tsx'

export type RenameContactDialogProps = {
  isOpen: boolean
  isConfirmEnabled: boolean
  isSaving: boolean
  draftName: string
  invalidNameError: ContactNameErrorName | null
  isDeviceRequired: boolean
  onClose(): void
  onDraftNameChange(name: string): void
  onConfirm(): void
}

const errorKeys: Record<ContactNameErrorName, string> = {
  InvalidContactNameError: 'contacts.editContact.invalidNameError',
  DuplicateContactNameError: 'contacts.addContactDrawer.duplicateNameError',
}

export function RenameContactDialog(props: RenameContactDialogProps) {
  const { isOpen, isConfirmEnabled, isSaving, invalidNameError, onClose, onConfirm } = props
  const { t } = useTranslation()
  const disclaimerId = useId()
  return (
    <Dialog open={isOpen} onOpenChange={isNowOpen => isNowOpen || onClose()}>
      <DialogContent aria-describedby={disclaimerId} data-testid="contacts-rename-contact-dialog">
        <DialogHeader title={t('contacts.editContact.title')} onClose={onClose} />
        <DialogBody className="pt-4">
          <form
            noValidate
            className="flex flex-col gap-24"
            onSubmit={event => {
              event.preventDefault()
              if (isConfirmEnabled) onConfirm()
            }}
          >
            <ContactNameInput
              testIDPrefix="contacts-rename-contact"
              value={props.draftName}
              placeholder={t('contacts.editContact.namePlaceholder')}
              errorMessage={invalidNameError ? t(errorKeys[invalidNameError]) : undefined}
              isEditable={!isSaving}
              onChangeName={props.onDraftNameChange}
            />
            <ContactsDisclaimer
              disclaimerId={disclaimerId}
              text={t('contacts.editContact.namingDisclaimer')}
            />
            <ActionButton
              type="submit"
              size="lg"
              isFull
              {...(props.isDeviceRequired && { icon: TalisoLogo })}
              disabled={!isConfirmEnabled && !isSaving}
              loading={isSaving}
              data-testid="contacts-rename-contact-confirm"
            >
              {t('contacts.editContact.applyChanges')}
            </ActionButton>
          </form>
        </DialogBody>
      </DialogContent>
    </Dialog>
  )
}
