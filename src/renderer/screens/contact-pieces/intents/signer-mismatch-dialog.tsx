import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { TalisoDevices } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import {
  Dialog,
  DialogBody,
  DialogContent,
  DialogFooter,
} from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader, DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'

type SignerMismatchDialogProps = {
  isOpen: boolean
  onConnectDifferentDevice(): void
  onCancel(): void
}

const testId = 'contacts-edit-signer-mismatch'

/** Only the device that confirmed a contact can change it. */
export function SignerMismatchDialog(props: SignerMismatchDialogProps) {
  const { isOpen, onConnectDifferentDevice, onCancel } = props
  const { t } = useTranslation()
  return (
    <Dialog open={isOpen} onOpenChange={isNowOpen => isNowOpen || onCancel()}>
      <DialogContent aria-describedby={undefined} data-testid={`${testId}-dialog`}>
        <DialogHeader onClose={onCancel} />
        <DialogBody className="items-center gap-12 text-center">
          <Spot icon={TalisoDevices} size={56} />
          <DialogTitle className="mt-12 heading-4-semi-bold text-balance">
            {t('contacts.editSignerMismatch.title')}
          </DialogTitle>
          <p className="body-2 text-balance text-muted">
            {t('contacts.editSignerMismatch.description')}
          </p>
        </DialogBody>
        <DialogFooter className="flex-col">
          <ActionButton
            size="lg"
            isFull
            data-testid={`${testId}-connect`}
            onClick={onConnectDifferentDevice}
          >
            {t('contacts.editSignerMismatch.connectDifferentDevice')}
          </ActionButton>
          <ActionButton
            appearance="gray"
            size="lg"
            isFull
            data-testid={`${testId}-cancel`}
            onClick={onCancel}
          >
            {t('contacts.editSignerMismatch.cancel')}
          </ActionButton>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
