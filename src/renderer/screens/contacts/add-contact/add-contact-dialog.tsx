import { useTranslation } from '#core/display/use-translation.ts'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { ContactNameForm, type ContactNameFormProps } from './contact-name-form.tsx'

type AddContactDialogProps = ContactNameFormProps & { isOpen: boolean; onClose(): void }

/** Over what `useCreateContactDialog` gives. */
export function AddContactDialog({ isOpen, onClose, ...form }: AddContactDialogProps) {
  const { t } = useTranslation()
  return (
    <Dialog open={isOpen} onOpenChange={isNowOpen => isNowOpen || onClose()}>
      <DialogContent aria-describedby={undefined} data-testid="contacts-add-contact-dialog">
        <DialogHeader title={t('contacts.addContact')} onClose={onClose} />
        <DialogBody className="pt-4">
          <ContactNameForm {...form} />
        </DialogBody>
      </DialogContent>
    </Dialog>
  )
}
