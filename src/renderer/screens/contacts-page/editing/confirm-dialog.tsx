import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Question, Trash } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import {
  Dialog,
  DialogBody,
  DialogContent,
  DialogFooter,
} from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader, DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'

type ConfirmDialogProps = {
  isOpen: boolean
  tone: 'destructive' | 'neutral'
  labels: Record<'title' | 'description' | 'confirm' | 'cancel', string>
  isConfirming?: boolean
  onConfirm(): void
  onCancel(): void
  testID: string
  confirmTestID: string
  cancelTestID?: string
}

export function ConfirmDialog(props: ConfirmDialogProps) {
  const { isOpen, tone, labels, isConfirming = false, onConfirm, onCancel } = props
  const isDestructive = tone === 'destructive'
  return (
    <Dialog open={isOpen} onOpenChange={isNowOpen => isNowOpen || onCancel()}>
      <DialogContent aria-describedby={undefined} data-testid={props.testID}>
        <DialogHeader onClose={onCancel} />
        <DialogBody className="items-center gap-12 text-center">
          <Spot
            icon={isDestructive ? Trash : Question}
            appearance={isDestructive ? 'error' : 'base'}
            size={56}
          />
          <DialogTitle className="mt-12 heading-4-semi-bold wrap-anywhere">
            {labels.title}
          </DialogTitle>
          <p className="body-2 text-balance text-muted">{labels.description}</p>
        </DialogBody>
        <DialogFooter>
          <ActionButton
            appearance="gray"
            size="lg"
            isFull
            disabled={isConfirming}
            data-testid={props.cancelTestID}
            onClick={onCancel}
          >
            {labels.cancel}
          </ActionButton>
          <ActionButton
            appearance={isDestructive ? 'red' : 'base'}
            size="lg"
            isFull
            loading={isConfirming}
            disabled={isConfirming}
            data-testid={props.confirmTestID}
            onClick={onConfirm}
          >
            {labels.confirm}
          </ActionButton>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}

type DeleteDialogProps = {
  isOpen: boolean
  isDeleting: boolean
  onConfirm(): void
  onCancel(): void
}

export const DeleteContactDialog = (props: DeleteDialogProps) => (
  <DeleteDialog {...props} texts="contacts.deleteContact" testID="contacts-delete-contact" />
)

export const DeleteAddressDialog = (props: DeleteDialogProps) => (
  <DeleteDialog {...props} texts="contacts.deleteAddress" testID="contacts-delete-address" />
)

function DeleteDialog(props: DeleteDialogProps & { texts: string; testID: string }) {
  const { isDeleting, texts, testID, ...dialog } = props
  const { t } = useTranslation()
  return (
    <ConfirmDialog
      {...dialog}
      tone="destructive"
      isConfirming={isDeleting}
      labels={{
        title: t(`${texts}.title`),
        description: t(`${texts}.description`),
        confirm: t(`${texts}.confirm`),
        cancel: t(`${texts}.cancel`),
      }}
      testID={`${testID}-dialog`}
      confirmTestID={`${testID}-confirm`}
      cancelTestID={`${testID}-cancel`}
    />
  )
}
