import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Link } from '#design/norva/controls/link.tsx'
import { Desktop, Mobile, Refresh } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { AnalyticsPage, useWalletSyncAnalytics } from '../flows/wallet-sync-analytics.ts'
import { StepTitle } from '../pieces/step-page.tsx'

export type ActivationIntroProps = {
  goToCreateBackup(): void
  goToSync(): void
  sourcePage?: AnalyticsPage | undefined
}

export function ActivationIntro({ goToCreateBackup, goToSync, sourcePage }: ActivationIntroProps) {
  const { t } = useTranslation()
  const learnMore = useLearnMore()
  return (
    <>
      <TrackPage category={AnalyticsPage.Activation} source={sourcePage} />
      <SyncPicture />
      <StepTitle
        isCentered
        title={t('walletSync.activate.title')}
        testId="walletsync-activate-title"
        description={t('walletSync.activate.description')}
      />
      <div className="flex flex-col gap-12">
        <ActionButton
          size="lg"
          isFull
          data-testid="walletsync-activate-cta"
          onClick={goToCreateBackup}
        >
          {t('walletSync.activate.cta')}
        </ActionButton>
        <ActionButton
          size="lg"
          isFull
          appearance="gray"
          data-testid="walletsync-activate-already-sync"
          onClick={goToSync}
        >
          {t('walletSync.activate.alreadySync')}
        </ActionButton>
        {learnMore && (
          <ActionButton appearance="no-background" onClick={learnMore}>
            {t('walletSync.activate.learnMore')}
          </ActionButton>
        )}
      </div>
    </>
  )
}

/** The short form, with one way on. */
export function ActivationIntroModal({ goToCreateBackup, sourcePage }: ActivationIntroProps) {
  const { t } = useTranslation()
  const learnMore = useLearnMore()
  return (
    <>
      <TrackPage category={AnalyticsPage.Activation} source={sourcePage} />
      <SyncPicture />
      <StepTitle
        isCentered
        title={t('walletSync.activate.titleModal')}
        description={
          <>
            {t('walletSync.activate.descriptionModal')}
            {learnMore && (
              <>
                {' '}
                <Link asChild>
                  <button type="button" onClick={learnMore}>
                    {t('common.learnMore')}
                  </button>
                </Link>
              </>
            )}
          </>
        }
      />
      <ActionButton
        size="lg"
        isFull
        data-testid="walletsync-activate-cta"
        onClick={goToCreateBackup}
      >
        {t('walletSync.activate.ctaModal')}
      </ActionButton>
    </>
  )
}

const SyncPicture = () => (
  <div className="flex items-center justify-center gap-12">
    <Spot icon={Mobile} size={56} />
    <Refresh size={24} className="text-muted" />
    <Spot icon={Desktop} size={56} />
  </div>
)

/** Nothing where no page explains it. */
function useLearnMore(): (() => void) | undefined {
  const { onClickTrack, flow } = useWalletSyncAnalytics()
  const { learnMoreLink } = useFeature('zvkWalletSync').params ?? {}
  if (!learnMoreLink) return
  return () => {
    onClickTrack({ button: 'How does Taliso Sync work', page: AnalyticsPage.Activation, flow })
    openURL(learnMoreLink)
  }
}
