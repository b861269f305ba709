import { useEffect, useEffectEvent } from 'react'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { LottieLoaderBackground } from '#design/older/utility-layout/lottie-loader-background.tsx'
import { latestDistantStateSelector } from '#packages/wallet-sync/entity-wallet-sync/store/local-state.ts'
import { useWalletSyncUserState } from '#packages/wallet-sync/platform-wallet-sync/wallet-sync-user-state.ts'
import { useIsTimeOver } from '#renderer/shell/device-action/screens/prompts/use-is-time-over.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useWalletSyncFlows } from '../flows/use-wallet-sync-flows.ts'
import { AnalyticsPage, getWalletSyncAnalyticsFlow } from '../flows/wallet-sync-analytics.ts'
import { walletSyncUISelector } from '../flows/wallet-sync-ui.slice.ts'

/** Milliseconds: the first sync begins, and the animation is seen. */
const INITIAL_TIMEOUT = 1000
const MARGIN = 1000 + 500

/** Waits for the first sync with the others. */
export function ActivationLoadingStep() {
  const { t } = useTranslation()
  const { initialTimeout } = useFeature('zvkWalletSync').params?.watchConfig ?? {}
  const { visualPending, walletSyncError } = useWalletSyncUserState()
  const { nextStep, hasTrustchainBeenCreated } = useAppSelector(walletSyncUISelector)
  const hasSharedData = useAppSelector(latestDistantStateSelector) !== null
  const { currentFlow, goTo } = useWalletSyncFlows()
  const isTimeOver = useIsTimeOver((initialTimeout || INITIAL_TIMEOUT) + MARGIN)
  const isOver = isTimeOver && !visualPending && nextStep !== null

  const leave = useEffectEvent(() => {
    if (!nextStep) return
    // Who begins the key ring misses nothing that others share, nor does who has read it.
    if (!walletSyncError || hasTrustchainBeenCreated || hasSharedData) {
      goTo({ flow: currentFlow, step: nextStep, nextStep: null, hasTrustchainBeenCreated: null })
      return
    }
    // Another try goes on in that flow, also for those who have paired.
    const end = currentFlow === 'Synchronize' ? 'SynchronizationFinal' : nextStep
    goTo({ flow: 'Activation', step: 'SynchronizationError', nextStep: end })
  })
  useEffect(() => {
    if (isOver) leave()
  }, [isOver])

  return (
    <>
      <TrackPage category={AnalyticsPage.Loading} flow={getWalletSyncAnalyticsFlow()} />
      <LoadingView
        title={t('walletSync.loading.title')}
        subtitle={t('walletSync.loading.activation')}
      />
    </>
  )
}

type LoadingViewProps = { title: string; subtitle: string }

export const LoadingView = ({ title, subtitle }: LoadingViewProps) => (
  <div className="absolute inset-0 isolate flex flex-col items-center justify-center gap-12 px-40 text-center">
    <LottieLoaderBackground />
    <h2 className="heading-5-semi-bold text-base">{title}</h2>
    <p className="body-2 whitespace-pre-line text-muted">{subtitle}</p>
  </div>
)
