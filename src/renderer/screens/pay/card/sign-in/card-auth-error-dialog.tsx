import { useTranslation } from '#core/display/use-translation.ts'
import { DialogStatusBackgroundProvider } from '#design/norva/status/dialog-status-background.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import type { CardAuthError } from './use-card-sign-in.ts'

type Props = { error: CardAuthError | undefined; onRetry(): void; onDismiss(): void }

export function CardAuthErrorDialog({ error, onRetry, onDismiss }: Props) {
  const { t } = useTranslation()
  const texts = `payTab.card.login.errors.${error?.reason}`
  return (
    <Dialog open={error !== undefined} onOpenChange={isOpen => isOpen || onDismiss()}>
      <DialogContent aria-describedby={undefined} data-testid="card-auth-error-dialog">
        <DialogStatusBackgroundProvider>
          <DialogHeader onClose={onDismiss} />
          <DialogBody>
            <StatusContent
              preset="error"
              size="hug"
              testID="card-auth-error"
              title={t(`${texts}.title`)}
              description={t(`${texts}.description`)}
              primaryCta={{
                label: t('common.tryAgain'),
                onPress: onRetry,
                testID: 'card-auth-error-cta',
              }}
            />
          </DialogBody>
        </DialogStatusBackgroundProvider>
      </DialogContent>
    </Dialog>
  )
}
