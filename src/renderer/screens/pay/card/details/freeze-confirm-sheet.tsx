import { useTranslation } from '#core/display/use-translation.ts'
import { Snow, Sun, Warning } from '#design/norva/icons/icon-set.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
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
        <div data-testid="freeze-confirm-sheet-content" className="px-24">
          <StatusContent
            preset="spot"
            spotProps={{
              size: 56,
              icon: hasFailed ? Warning : asked === 'freeze' ? Snow : Sun,
              appearance: hasFailed ? 'error' : 'base',
            }}
            size="hug"
            title={
              <DialogTitle asChild>
                <span>{t(`${texts}.title`)}</span>
              </DialogTitle>
            }
            description={t(`${texts}.description`)}
            primaryCta={{
              label: t(hasFailed ? 'common.tryAgain' : `payTab.card.${asked}`),
              loading: isPending,
              disabled: isPending,
              testID: 'freeze-confirm-action',
              onPress: () => void onConfirm(),
            }}
            secondaryCta={{
              label: t('payTab.card.goBack'),
              disabled: isPending,
              testID: 'freeze-confirm-cancel',
              onPress: onClose,
            }}
          />
        </div>
      </DialogContent>
    </Dialog>
  )
}
