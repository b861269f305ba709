import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { WalletSyncEntryPointView } from '#design/older/choices/wallet-sync-entry-point-view.tsx'
import { useWalletSyncEntryPointData } from '#renderer/screens/wallet-sync/entry-points/use-wallet-sync-entry-point.ts'
import { useWalletSyncDrawer } from '#renderer/screens/wallet-sync/flows/use-wallet-sync-drawer.ts'
import {
  useWalletSyncAnalytics,
  WalletSyncAnalyticsPage,
} from '#renderer/screens/wallet-sync/flows/wallet-sync-analytics.ts'
import { SettingsSectionRow } from '../rows/settings-section.tsx'

/** Offers the sync until it is on, then leads to its management. */
export function WalletSyncRow() {
  const { t } = useTranslation()
  const isOffered = useWalletSyncEntryPointData('settings').shouldDisplayEntryPoint
  const isOfferedAbove = useFeature('zvwTalisoSyncOptimisation').enabled
  const isOn = useFeature('zvkWalletSync').enabled
  if (isOffered && !isOfferedAbove) return <WalletSyncEntryPointView entryPoint="settings" />
  if (!isOn) return null
  return (
    <SettingsSectionRow
      id="setting-walletSync"
      dataTestId="setting-walletSync"
      title={t('settings.display.walletSync')}
      desc={
        isOfferedAbove
          ? t('settings.display.walletSyncDescription')
          : t('settings.display.walletSyncDesc')
      }
    >
      <WalletSyncSettingsButton variant={isOffered ? 'sync' : 'manage'} />
    </SettingsSectionRow>
  )
}

const variants = {
  sync: {
    testId: 'button-sync-walletSync',
    event: 'Sync WalletSync',
    labelKey: 'walletSync.banner.cta',
    button: 'Sync my wallet',
  },
  manage: {
    testId: 'button-manage-walletSync',
    event: 'Manage WalletSync',
    labelKey: 'walletSync.manage.cta',
    button: 'Manage Taliso Sync',
  },
}

function WalletSyncSettingsButton({ variant }: { variant: keyof typeof variants }) {
  const { t } = useTranslation()
  const { openDrawer } = useWalletSyncDrawer()
  const { onClickTrack } = useWalletSyncAnalytics()
  const { testId, event, labelKey, button } = variants[variant]

  function open() {
    void track(event)
    onClickTrack({ button, page: WalletSyncAnalyticsPage.SettingsGeneral })
    openDrawer()
  }

  return (
    <ActionButton size="sm" appearance="transparent" data-testid={testId} onClick={open}>
      {t(labelKey)}
    </ActionButton>
  )
}
