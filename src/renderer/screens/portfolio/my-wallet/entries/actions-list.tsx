import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { Gift, LifeRing, RecoveryKey } from '#design/norva/icons/icon-set.tsx'
import { useExportLogs } from '#design/wallet/export-logs/use-export-logs.ts'
import { DEFAULT_RESTOVA_APP_ID } from '#renderer/shell/restova/restova-values.ts'
import { useRestovaBannerState } from '#renderer/shell/restova/use-restova-banner-state.ts'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import { MenuRow } from '../menu-row.tsx'
import { MY_WALLET_PAGE, useMyWallet } from '../my-wallet-context.ts'
import { useRestovaEntry } from './use-restova-entry.ts'

export const ActionsList = () => (
  <>
    <BackupAction />
    <HelpAction />
    <ReferralAction />
  </>
)

function BackupAction() {
  const { t } = useTranslation()
  const { navigateTo, close } = useMyWallet()
  const hasHub = useFeature('zvwBackupHub').enabled
  const { restovaFeature, hasClickedRestova, markRestovaSeen, openRestova } = useRestovaEntry()
  const { data } = useRestovaBannerState(restovaFeature.params?.restovaId ?? DEFAULT_RESTOVA_APP_ID)
  if (!restovaFeature.enabled) return null
  const isSettled = hasHub ? data.subscriptionState === 'BACKUP_DONE' : hasClickedRestova

  function open() {
    if (hasHub) {
      markRestovaSeen()
      navigateTo('backupHub')
    } else {
      openRestova()
      close()
    }
  }
  return (
    <MenuRow
      icon={RecoveryKey}
      appearance={isSettled ? 'base' : 'warning'}
      title={t(`myWallet.actionsList.${hasHub ? 'backup' : 'restova'}`)}
      hasChevron={hasHub}
      onClick={open}
    />
  )
}

function HelpAction() {
  const { t } = useTranslation()
  const { close } = useMyWallet()
  const openHelp = useWayTo('/settings/help')
  if (!openHelp) return <SaveLogsAction />
  return (
    <MenuRow
      icon={LifeRing}
      title={t('myWallet.actionsList.help')}
      onClick={() => {
        void track('button_clicked', { button: 'Help', page: MY_WALLET_PAGE })
        openHelp()
        close()
      }}
    />
  )
}

/** What support asks for first. */
function SaveLogsAction() {
  const { t } = useTranslation()
  const { close } = useMyWallet()
  const { handleExportLogs } = useExportLogs()
  return (
    <MenuRow
      icon={LifeRing}
      title={t('myWallet.saveLogs.title')}
      description={t('myWallet.saveLogs.description')}
      onClick={() => {
        void handleExportLogs()
        close()
      }}
    />
  )
}

function ReferralAction() {
  const { t } = useTranslation()
  const { close } = useMyWallet()
  const { enabled, params } = useFeature('referralProgramDesktopSidebar')
  const openReferral = useWayTo(enabled ? params?.path : undefined)
  if (!openReferral) return null
  return (
    <MenuRow
      icon={Gift}
      title={t('myWallet.actionsList.refer')}
      onClick={() => {
        openReferral()
        void track('button_clicked', { button: 'Referral', page: MY_WALLET_PAGE })
        close()
      }}
    />
  )
}
