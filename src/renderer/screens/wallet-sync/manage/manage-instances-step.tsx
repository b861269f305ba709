import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { namedTestId } from '#core/observability/named-test-id.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Devices } from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { LoadingSpinner } from '#design/norva/media/loading-spinner.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import type { TrustchainMember } from '#packages/wallet-sync/key-ring-protocol/resolved-stream.ts'
import { memberCredentialsSelector } from '#packages/wallet-sync/key-ring-sdk/store/trustchain.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useWalletSyncFlows } from '../flows/use-wallet-sync-flows.ts'
import { AnalyticsPage, useWalletSyncAnalytics } from '../flows/wallet-sync-analytics.ts'
import { StepTitle } from '../pieces/step-page.tsx'
import { useWalletSyncInstances } from '../service/use-wallet-sync-instances.ts'
import { getMembersProblem, StatusBlock } from './status-block.tsx'

type Props = {
  /** With all that the user could see. */
  goToDeleteInstance(instance: TrustchainMember, listed: TrustchainMember[]): void
}

export function ManageInstancesStep({ goToDeleteInstance }: Props) {
  const { t } = useTranslation()
  const { goTo } = useWalletSyncFlows()
  const { onClickTrack } = useWalletSyncAnalytics()
  const { instances, isLoading, error } = useWalletSyncInstances()
  const ownId = useAppSelector(memberCredentialsSelector)?.pubkey

  function remove(instance: TrustchainMember): void {
    if (instance.id === ownId) {
      goTo({ flow: 'ManageInstances', step: 'AutoRemoveInstance' })
      return
    }
    onClickTrack({ button: 'remove instance', page: AnalyticsPage.ManageInstances })
    goToDeleteInstance(instance, instances)
  }
  return (
    <>
      <TrackPage category={AnalyticsPage.ManageInstances} />
      <StepTitle title={t('walletSync.manageInstances.title')} />
      {isLoading && <LoadingSpinner size={32} className="self-center" />}
      {error && <StatusBlock kind={getMembersProblem(error)} />}
      <div className="-mx-8 flex flex-col gap-4">
        {instances.map(instance => (
          <ListItem
            key={instance.id}
            data-testid={namedTestId('walletSync-manage-instance', instance.name)}
          >
            <ListItemLeading>
              <Spot icon={Devices} size={40} />
            </ListItemLeading>
            <ListItemContent>
              <ListItemTitle>{instance.name}</ListItemTitle>
              {instance.id === ownId && (
                <ListItemDescription>
                  {t('walletSync.manageInstances.currentInstance')}
                </ListItemDescription>
              )}
            </ListItemContent>
            <ListItemTrailing>
              <ActionButton size="sm" appearance="gray" onClick={() => remove(instance)}>
                {t('walletSync.manageInstances.remove')}
              </ActionButton>
            </ListItemTrailing>
          </ListItem>
        ))}
      </div>
    </>
  )
}
