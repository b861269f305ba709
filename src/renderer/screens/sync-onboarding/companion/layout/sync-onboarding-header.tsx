import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import { ExitLogout } from '#design/norva/icons/icon-set.tsx'

type Props = {
  onClose(): void
  /** The title of the page is out of sight. */
  displayTitle: boolean
  /** "first-step" while the user is in the first panel. */
  companionStep: string
}

export function SyncOnboardingHeader({ onClose, displayTitle, companionStep }: Props) {
  const { t } = useTranslation()
  const title = companionStep === 'first-step' ? 'titleTwoStep' : 'secureCryptoTitle'
  function exit() {
    void track('button_clicked2', { button: 'Exit setup' })
    onClose()
  }
  return (
    <header
      className={cn(
        'sticky top-0 z-30 flex items-center justify-between bg-base px-40 py-16 transition-shadow duration-600',
        displayTitle && 'shadow-md',
      )}
    >
      <p
        aria-hidden={!displayTitle}
        className={cn(
          'body-1-semi-bold transition-opacity duration-600',
          !displayTitle && 'opacity-0',
        )}
      >
        {t(`syncOnboarding.manual.${title}`)}
      </p>
      <ActionButton appearance="no-background" icon={ExitLogout} className="-me-16" onClick={exit}>
        {t('syncOnboarding.exitCTA')}
      </ActionButton>
    </header>
  )
}
