import { useTranslation } from '#core/display/use-translation.ts'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { AddContactForm, type AddContactFormProps } from './add-contact-form.tsx'

type AddContactDialogProps = AddContactFormProps & { isOpen: boolean; onClose(): void }

/** Over what `useCreateContactDialog` gives. */
export function AddContactDialog({ isOpen, onClose, ...form }: AddContactDialogProps) {
  const { t } = useTranslation()
  return (
    <Dialog open={isOpen} onOpenChange={isNowOpen => isNowOpen || onClose()}>
      <DialogContent aria-describedby={undefined} data-testid="contacts-add-contact-dialog">
        <DialogHeader title={t('contacts.addContact')} onClose={onClose} />
        <DialogBody className="pt-4">
          <AddContactForm {...form} />
        </DialogBody>
      </DialogContent>
    </Dialog>
  )
}
