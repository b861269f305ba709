import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Snow, Sun, Warning } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { Dialog, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader, DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import type { CardFreezeModel } from './use-card-freeze.ts'

export function FreezeConfirmSheet({ asked, confirmState, onConfirm, onClose }: CardFreezeModel) {
  const { t } = useTranslation()
  const hasFailed = confirmState === 'error'
  const isPending = confirmState === 'pending'
  const texts = `payTab.card.${asked}Confirm${hasFailed ? '.error' : ''}`
  const tone = hasFailed ? 'error' : 'muted'
  return (
    <Dialog open={confirmState !== 'closed'} onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent data-testid="freeze-confirm-sheet" aria-describedby={undefined}>
        <div
          aria-hidden="true"
          data-testid={`freeze-confirm-gradient-${tone}`}
          className={`pointer-events-none absolute inset-0 -z-1 ${hasFailed ? 'bg-gradient-error' : 'bg-gradient-muted'}`}
        />
        <DialogHeader onClose={onClose} />
        <div
          data-testid="freeze-confirm-sheet-content"
          className="flex flex-col items-center gap-24 px-24 text-center"
        >
          <Spot
            size={56}
            icon={hasFailed ? Warning : asked === 'freeze' ? Snow : Sun}
            appearance={hasFailed ? 'error' : 'base'}
          />
          <div className="flex flex-col gap-8">
            <DialogTitle className="heading-4-semi-bold text-balance">
              {t(`${texts}.title`)}
            </DialogTitle>
            <p className="body-2 text-balance text-muted">{t(`${texts}.description`)}</p>
          </div>
          <div className="flex w-full flex-col gap-12">
            <ActionButton
              size="lg"
              isFull
              loading={isPending}
              disabled={isPending}
              data-testid="freeze-confirm-action"
              onClick={() => void onConfirm()}
            >
              {t(hasFailed ? 'common.tryAgain' : `payTab.card.${asked}`)}
            </ActionButton>
            <ActionButton
              size="lg"
              isFull
              appearance="gray"
              disabled={isPending}
              data-testid="freeze-confirm-cancel"
              onClick={onClose}
            >
              {t('payTab.card.goBack')}
            </ActionButton>
          </div>
        </div>
      </DialogContent>
    </Dialog>
  )
}
