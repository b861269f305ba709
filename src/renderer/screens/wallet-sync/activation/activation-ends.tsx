import { useEffect, useEffectEvent } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { useCompletePostOnboardingAction } from '#core/post-onboarding/use-complete-post-onboarding-action.ts'
import { useWalletSyncUserState } from '#packages/wallet-sync/platform-wallet-sync/wallet-sync-user-state.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { setWalletSyncDrawerVisibility } from '#renderer/shell/store/wallet-sync-actions.ts'
import { useWalletSyncFlows } from '../flows/use-wallet-sync-flows.ts'
import { AnalyticsPage, useWalletSyncAnalytics } from '../flows/wallet-sync-analytics.ts'
import { ErrorView, SuccessView } from '../pieces/result-views.tsx'

type Props = { isNewBackup: boolean; sourcePage?: AnalyticsPage | undefined }

export function ActivationFinalStep({ isNewBackup, sourcePage }: Props) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const { goTo } = useWalletSyncFlows()
  const { onClickTrack, flow } = useWalletSyncAnalytics()
  const completeAction = useCompletePostOnboardingAction()
  const complete = useEffectEvent(() => completeAction('syncAccounts'))
  useEffect(() => complete(), [])

  const page = isNewBackup ? AnalyticsPage.KeyCreated : AnalyticsPage.KeyUpdated
  return (
    <SuccessView
      title={t(isNewBackup ? 'walletSync.success.backup.title' : 'walletSync.success.synch.title')}
      description={isNewBackup ? undefined : t('walletSync.success.synch.desc')}
      {...(isNewBackup && { testId: 'walletsync-activate-success-title' })}
      analyticsPage={page}
      withClose
      onClose={() => {
        dispatch(setWalletSyncDrawerVisibility(false))
        onClickTrack({ button: 'Close', page, flow })
      }}
      withCta={sourcePage !== AnalyticsPage.OnboardingSync}
      onClick={() => {
        goTo({ flow: 'Synchronize', step: 'SynchronizeWithQRCode' })
        onClickTrack({ button: 'Sync with another Taliso Kova', page, flow })
      }}
    />
  )
}

/** The installation has joined the others, and could not read what they share. */
export function SynchronizationErrorStep() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const { goTo } = useWalletSyncFlows()
  const { onUserRefresh } = useWalletSyncUserState()
  return (
    <ErrorView
      title={t('walletSync.synchronizationError.title')}
      description={t('walletSync.synchronizationError.description')}
      analyticsPage={AnalyticsPage.Loading}
      cta={t('common.tryAgain')}
      onClick={() => {
        onUserRefresh()
        goTo({ flow: 'Activation', step: 'ActivationLoading' })
      }}
      onClose={() => dispatch(setWalletSyncDrawerVisibility(false))}
    />
  )
}
