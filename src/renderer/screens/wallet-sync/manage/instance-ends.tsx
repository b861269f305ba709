import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { DeleteCircle, Information } from '#design/norva/icons/icon-set.tsx'
import { Spot, type SpotProps } from '#design/norva/media/spot.tsx'
import type { TrustchainMember } from '#packages/wallet-sync/key-ring-protocol/resolved-stream.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { setWalletSyncDrawerVisibility } from '#renderer/shell/store/wallet-sync-actions.ts'
import { useWalletSyncFlows } from '../flows/use-wallet-sync-flows.ts'
import { AnalyticsPage, useWalletSyncAnalytics } from '../flows/wallet-sync-analytics.ts'
import type { WalletSyncStep } from '../flows/wallet-sync-flows.ts'
import { ErrorView, SuccessView } from '../pieces/result-views.tsx'
import { StepTitle } from '../pieces/step-page.tsx'

export function InstanceDeletedStep({ instance }: { instance: TrustchainMember | null }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const { onClickTrack, flow } = useWalletSyncAnalytics()
  const page = AnalyticsPage.InstanceRemovalSuccess
  return (
    <SuccessView
      type="success"
      title={t('walletSync.manageInstances.deleteInstanceSuccess', {
        instanceName: instance?.name ?? '',
      })}
      analyticsPage={page}
      withClose
      onClose={() => {
        dispatch(setWalletSyncDrawerVisibility(false))
        onClickTrack({ button: 'Close', page, flow })
      }}
    />
  )
}

/** Somebody joined since the user looked at the list. It may be a thief's second key. */
export function InstanceErrorDeletionStep({ instance }: { instance: TrustchainMember | null }) {
  const { t } = useTranslation()
  const { goTo } = useWalletSyncFlows()
  return (
    <ErrorView
      title={t('walletSync.manageInstances.listChanged.title')}
      description={t('walletSync.manageInstances.listChanged.description', {
        instanceName: instance?.name ?? '',
      })}
      analyticsPage={AnalyticsPage.ManageInstances}
      ctaVariant="main"
      cta={t('walletSync.manageInstances.listChanged.cta')}
      onClick={() => goTo({ flow: 'ManageInstances', step: 'SynchronizedInstances' })}
    />
  )
}

export type InstanceErrorKind = 'unsecured' | 'auto-remove'

type Kind = {
  spot: SpotProps
  texts: string
  next: WalletSyncStep
  button: string
  page: AnalyticsPage
}

const kinds: Record<InstanceErrorKind, Kind> = {
  unsecured: {
    spot: { icon: DeleteCircle, appearance: 'error' },
    texts: 'walletSync.unsecuredError',
    next: 'DeviceActionInstance',
    button: 'connect new taliso',
    page: AnalyticsPage.Unsecured,
  },
  'auto-remove': {
    spot: { icon: Information },
    texts: 'walletSync.autoRemoveError',
    next: 'SynchronizedInstances',
    button: 'I understand',
    page: AnalyticsPage.AutoRemove,
  },
}

export function InstanceErrorStep({ error }: { error: InstanceErrorKind }) {
  const { t } = useTranslation()
  const { goTo } = useWalletSyncFlows()
  const { onClickTrack } = useWalletSyncAnalytics()
  const { spot, texts, next, button, page } = kinds[error]
  return (
    <>
      <TrackPage category={page} />
      <Spot size={72} className="self-center" {...spot} />
      <StepTitle isCentered title={t(`${texts}.title`)} description={t(`${texts}.description`)} />
      <div className="flex flex-col gap-12">
        <ActionButton
          size="lg"
          isFull
          onClick={() => {
            goTo({ flow: 'ManageInstances', step: next })
            onClickTrack({ button, page })
          }}
        >
          {t(`${texts}.cta`)}
        </ActionButton>
        <ActionButton
          appearance="no-background"
          isFull
          onClick={() => {
            goTo({ flow: 'ManageBackup', step: 'DeleteBackup' })
            onClickTrack({ button: 'Delete sync', page })
          }}
        >
          {t(`${texts}.ctaDelete`)}
        </ActionButton>
      </div>
    </>
  )
}
