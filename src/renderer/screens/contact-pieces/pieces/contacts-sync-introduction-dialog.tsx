import { useRef } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Refresh } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import {
  Dialog,
  DialogBody,
  DialogContent,
  DialogFooter,
} from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader, DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'

type ContactsSyncIntroductionDialogProps = { open: boolean; onActivate(): void; onDismiss(): void }

const testId = 'contacts-taliso-sync-introduction-dialog'

/** Contacts can only be changed with the wallet sync. */
export function ContactsSyncIntroductionDialog({
  open,
  onActivate,
  onDismiss,
}: ContactsSyncIntroductionDialogProps) {
  const { t } = useTranslation()
  const isDismissed = useRef(false)
  if (!open) isDismissed.current = false
  /** Each opening is dismissed once, however often it is asked to close while it fades away. */
  const dismiss = () => {
    if (isDismissed.current) return
    isDismissed.current = true
    onDismiss()
  }
  return (
    <Dialog open={open} onOpenChange={isNowOpen => isNowOpen || dismiss()}>
      <DialogContent aria-describedby={undefined} data-testid={testId}>
        <div
          aria-hidden="true"
          className="pointer-events-none absolute inset-x-0 top-0 h-128 bg-linear-to-b from-(--background-accent) to-transparent opacity-20"
        />
        <DialogHeader onClose={dismiss} />
        <DialogBody className="items-center gap-12 text-center">
          <Spot icon={Refresh} size={72} />
          <DialogTitle className="mt-12 heading-4-semi-bold">
            {t('contacts.talisoSyncIntroduction.title')}
          </DialogTitle>
          <p className="body-2 text-muted">{t('contacts.talisoSyncIntroduction.description')}</p>
        </DialogBody>
        <DialogFooter className="flex-col">
          <ActionButton size="lg" isFull data-testid={`${testId}-activate`} onClick={onActivate}>
            {t('contacts.talisoSyncIntroduction.activate')}
          </ActionButton>
          <ActionButton
            appearance="gray"
            size="lg"
            isFull
            data-testid={`${testId}-dismiss`}
            onClick={dismiss}
          >
            {t('contacts.talisoSyncIntroduction.dismiss')}
          </ActionButton>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
