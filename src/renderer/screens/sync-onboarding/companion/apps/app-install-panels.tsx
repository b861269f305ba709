import { useTranslation } from '#core/display/use-translation.ts'
import { Warning } from '#design/norva/icons/icon-set.tsx'
import { StatusContent, type StatusCta } from '#design/norva/status/status-content.tsx'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'

type Panel = { isOpen: boolean; productName: string }

type CancelledProps = Panel & { onRetry(): void; onSkip(): void }

export function OnboardingAppInstallCancelled({ onRetry, onSkip, ...panel }: CancelledProps) {
  const { t } = useTranslation()
  const root = 'onboardingAppInstall.cancelled'
  return (
    <AppInstallPanel
      {...panel}
      root={root}
      primaryCta={{ label: t(`${root}.installCTA`), onPress: onRetry }}
      secondaryCta={{ label: t(`${root}.skipCTA`), onPress: onSkip }}
    />
  )
}

export function OnboardingAppInstallLocked({ onClose, ...panel }: Panel & { onClose(): void }) {
  const { t } = useTranslation()
  const root = 'onboardingAppInstall.locked'
  return (
    <AppInstallPanel
      {...panel}
      root={root}
      primaryCta={{ label: t(`${root}.installCTA`), onPress: onClose }}
    />
  )
}

type Props = Panel & { root: string; primaryCta: StatusCta; secondaryCta?: StatusCta }

function AppInstallPanel({ isOpen, productName, root, ...buttons }: Props) {
  const { t } = useTranslation()
  const title = t(`${root}.title`, { productName })
  return (
    <Dialog open={isOpen}>
      <DialogContent aria-label={title} aria-describedby={undefined}>
        <DialogBody className="pt-24">
          <StatusContent
            preset="spot"
            spotProps={{ icon: Warning, appearance: 'warning' }}
            title={title}
            description={t(`${root}.subtitle`, { productName })}
            {...buttons}
          />
        </DialogBody>
      </DialogContent>
    </Dialog>
  )
}
