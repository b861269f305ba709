import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { CloudUpload, Devices, Trash } from '#design/norva/icons/icon-set.tsx'
import { LoadingSpinner } from '#design/norva/media/loading-spinner.tsx'
import { useWalletSyncUserState } from '#packages/wallet-sync/platform-wallet-sync/wallet-sync-user-state.ts'
import { useWalletSyncFlows } from '../flows/use-wallet-sync-flows.ts'
import { type AnalyticsPage, useWalletSyncAnalytics } from '../flows/wallet-sync-analytics.ts'
import type { WalletSyncScene } from '../flows/wallet-sync-flows.ts'
import { OptionCard } from '../pieces/option-card.tsx'
import { StepPage, StepTitle } from '../pieces/step-page.tsx'
import {
  useTrustchainStatus,
  useWalletSyncInstances,
} from '../service/use-wallet-sync-instances.ts'
import { getMembersProblem, StatusBlock } from './status-block.tsx'

/** What can be done once the installation is in a key ring. */
export function WalletSyncManage({ currentPage }: { currentPage: AnalyticsPage }) {
  const { t } = useTranslation()
  const { goTo } = useWalletSyncFlows()
  const { onClickTrack } = useWalletSyncAnalytics()
  const status = useTrustchainStatus()
  const { isLoading, instances, hasError, error } = useWalletSyncInstances()
  const isNewer = useFeature('zvwTalisoSyncOptimisation').enabled
  const { walletSyncError } = useWalletSyncUserState()
  const problem = status.error ?? error
  const isDisabled = isLoading || problem !== null

  const leadTo = (scene: WalletSyncScene, button: string) => () => {
    goTo(scene)
    onClickTrack({ button, page: currentPage })
  }
  return (
    <StepPage>
      <TrackPage category={currentPage} />
      <StepTitle title={t('walletSync.title')} />
      <StatusBlock
        kind={
          ((status.isError || status.isSilent) && 'unavailable') ||
          (error && getMembersProblem(error)) ||
          (walletSyncError && 'behind') ||
          'ready'
        }
      />
      <div className="flex flex-col gap-12">
        <OptionCard
          icon={CloudUpload}
          title={t('walletSync.manage.synchronize.label')}
          description={t(
            isNewer
              ? 'settings.display.walletSyncDescription'
              : 'walletSync.manage.synchronize.description',
          )}
          data-testid="walletSync-synchronize"
          disabled={isDisabled}
          onClick={leadTo(
            { flow: 'Synchronize', step: 'SynchronizeWithQRCode' },
            'Synchronize with another app',
          )}
        />
        <OptionCard
          icon={Trash}
          title={t('walletSync.manage.backup.label')}
          description={t('walletSync.manage.backup.description')}
          data-testid="walletSync-manage-backup"
          disabled={isDisabled}
          onClick={leadTo({ flow: 'ManageBackup', step: 'DeleteBackup' }, 'Delete sync')}
        />
        <OptionCard
          icon={Devices}
          title={
            isLoading ? (
              <LoadingSpinner size={16} />
            ) : (
              <span data-testid="walletSync-manage-instances-label">
                {instances.length > 0
                  ? t('walletSync.manage.instance.label', { count: instances.length })
                  : t('walletSync.manageInstances.title')}
              </span>
            )
          }
          description={t('walletSync.manage.instance.cta')}
          data-testid="walletSync-manage-instances"
          disabled={isLoading || hasError}
          onClick={leadTo(
            { flow: 'ManageInstances', step: 'SynchronizedInstances' },
            'Manage Instances',
          )}
        />
      </div>
    </StepPage>
  )
}
