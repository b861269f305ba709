import { useState } from 'react'
import { track } from '#core/analytics/track.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Trash } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { setWalletSyncDrawerVisibility } from '#renderer/shell/store/wallet-sync-actions.ts'
import { type FlowViewProps, useGoBack } from '../flows/flow-view.ts'
import { useWalletSyncFlows } from '../flows/use-wallet-sync-flows.ts'
import { AnalyticsPage, useWalletSyncAnalytics } from '../flows/wallet-sync-analytics.ts'
import { ErrorView, SuccessView } from '../pieces/result-views.tsx'
import { StepPage, StepTitle } from '../pieces/step-page.tsx'
import { useWalletSync } from '../service/use-wallet-sync.ts'

export function WalletSyncManageBackup({ ref }: Pick<FlowViewProps, 'ref'>) {
  const { currentStep, goToWelcomeScreenWalletSync, goToPreviousScene } = useWalletSyncFlows()
  const isEnd = currentStep === 'BackupDeleted' || currentStep === 'BackupDeletionError'
  const goBack = () => (isEnd ? goToPreviousScene() : goToWelcomeScreenWalletSync())
  useGoBack(ref, goBack)
  return (
    <StepPage isCentered>
      {isEnd ? (
        <BackupDeletedStep isSuccessful={currentStep === 'BackupDeleted'} />
      ) : (
        <DeleteBackupStep cancel={goBack} />
      )}
    </StepPage>
  )
}

export function useDestroyTrustchain() {
  const getWalletSync = useWalletSync()
  const { goOnFrom } = useWalletSyncFlows()
  const [isPending, setPending] = useState(false)

  async function mutate(): Promise<void> {
    setPending(true)
    try {
      await getWalletSync().deleteBackup()
      void track('talisosync_deactivated')
      goOnFrom('DeleteBackup', { flow: 'ManageBackup', step: 'BackupDeleted' })
    } catch (error) {
      appLogger.error('the shared data cannot be deleted', undefined, error)
      goOnFrom('DeleteBackup', { flow: 'ManageBackup', step: 'BackupDeletionError' })
    } finally {
      setPending(false)
    }
  }
  return { deleteMutation: { isPending, mutate } }
}

export function DeleteBackupStep({ cancel }: { cancel(): void }) {
  const { t } = useTranslation()
  const { onClickTrack } = useWalletSyncAnalytics()
  const { deleteMutation } = useDestroyTrustchain()
  const page = AnalyticsPage.ConfirmDeleteBackup
  return (
    <>
      <TrackPage category={page} />
      <Spot icon={Trash} appearance="error" size={72} className="self-center" />
      <StepTitle
        isCentered
        title={t('walletSync.manageBackup.deleteBackup.title')}
        description={t('walletSync.manageBackup.deleteBackup.description')}
      />
      <div className="flex flex-col gap-12">
        <ActionButton
          size="lg"
          isFull
          appearance="red"
          loading={deleteMutation.isPending}
          onClick={() => {
            onClickTrack({ button: 'yes Delete', page })
            void deleteMutation.mutate()
          }}
        >
          {t('walletSync.manageBackup.deleteBackup.delete')}
        </ActionButton>
        <ActionButton
          size="lg"
          isFull
          appearance="gray"
          disabled={deleteMutation.isPending}
          onClick={() => {
            onClickTrack({ button: 'Keep', page })
            cancel()
          }}
        >
          {t('walletSync.manageBackup.deleteBackup.cancel')}
        </ActionButton>
      </div>
    </>
  )
}

export function BackupDeletedStep({ isSuccessful }: { isSuccessful: boolean }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const { goTo } = useWalletSyncFlows()
  const { onClickTrack } = useWalletSyncAnalytics()
  if (!isSuccessful) {
    return (
      <ErrorView
        title={t('walletSync.manageBackup.deleteBackupError.title')}
        analyticsPage={AnalyticsPage.BackupDeletionError}
        cta={t('common.tryAgain')}
        onClick={() => goTo({ flow: 'ManageBackup', step: 'DeleteBackup' })}
      />
    )
  }
  const page = AnalyticsPage.BackupDeleted
  return (
    <SuccessView
      title={t('walletSync.manageBackup.deleteBackupSuccess.title')}
      description={t('walletSync.manageBackup.deleteBackupSuccess.description')}
      type="success"
      testId="walletsync-delete-backup-success-title"
      analyticsPage={page}
      withClose
      onClose={() => {
        dispatch(setWalletSyncDrawerVisibility(false))
        onClickTrack({ button: 'Close', page })
      }}
    />
  )
}
