import { useTranslation } from '#core/display/use-translation.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { setWalletSyncDrawerVisibility } from '#renderer/shell/store/wallet-sync-actions.ts'
import { useWalletSyncFlows } from '../flows/use-wallet-sync-flows.ts'
import { AnalyticsPage, useWalletSyncAnalytics } from '../flows/wallet-sync-analytics.ts'
import type { WalletSyncScene } from '../flows/wallet-sync-flows.ts'
import { ErrorView, SuccessView } from '../pieces/result-views.tsx'

const qrCode: WalletSyncScene = { flow: 'Synchronize', step: 'SynchronizeWithQRCode' }

/** What the buttons of a result do, and report. */
function useWaysOn(page: AnalyticsPage, flow?: string) {
  const dispatch = useAppDispatch()
  const { goTo } = useWalletSyncFlows()
  const { onClickTrack } = useWalletSyncAnalytics()
  const report = (button: string) => onClickTrack({ button, page, ...(flow && { flow }) })
  return {
    close: (button: string) => () => {
      dispatch(setWalletSyncDrawerVisibility(false))
      report(button)
    },
    leadTo: (scene: WalletSyncScene, button?: string) => () => {
      goTo(scene)
      if (button) report(button)
    },
  }
}

export function SynchronizedStep() {
  const { t } = useTranslation()
  const { close, leadTo } = useWaysOn(AnalyticsPage.KeyUpdated, useWalletSyncAnalytics().flow)
  return (
    <SuccessView
      title={t('walletSync.success.synch.title')}
      description={t('walletSync.success.synch.desc')}
      analyticsPage={AnalyticsPage.KeyUpdated}
      withCta
      onClick={leadTo(qrCode, 'Sync with another Taliso Kova')}
      withClose
      onClose={close('Close')}
    />
  )
}

export function PinCodeErrorStep() {
  const { t } = useTranslation()
  const { leadTo } = useWaysOn(AnalyticsPage.PinCodeError)
  return (
    <ErrorView
      title={t('walletSync.synchronize.pinCode.error.title')}
      description={t('walletSync.synchronize.pinCode.error.description')}
      analyticsPage={AnalyticsPage.PinCodeError}
      cta={t('common.tryAgain')}
      onClick={leadTo(qrCode)}
    />
  )
}

/** Neither of the two is in a key ring. */
export function UnbackedErrorStep() {
  const { t } = useTranslation()
  const { leadTo } = useWaysOn(AnalyticsPage.UnbackedError)
  return (
    <ErrorView
      title={t('walletSync.synchronize.unbackedError.title')}
      description={t('walletSync.synchronize.unbackedError.description')}
      analyticsPage={AnalyticsPage.UnbackedError}
      ctaVariant="main"
      cta={t('walletSync.synchronize.unbackedError.cta')}
      onClick={leadTo({ flow: 'Activation', step: 'DeviceAction' }, 'Turn on Taliso Sync')}
    />
  )
}

export function AlreadySecuredSameSeedStep() {
  const { t } = useTranslation()
  const { close, leadTo } = useWaysOn(AnalyticsPage.AlreadySecuredSameSeed)
  return (
    <SuccessView
      title={t('walletSync.alreadySecureError.title')}
      description={t('walletSync.alreadySecureError.description')}
      type="info"
      analyticsPage={AnalyticsPage.AlreadySecuredSameSeed}
      withCta
      specificCta={t('walletSync.alreadySecureError.cta')}
      onClick={leadTo({ flow: 'TalisoSyncActivated', step: 'TalisoSyncActivated' }, 'I Understand')}
      onClose={close('Close')}
    />
  )
}

export function AlreadySecuredOtherSeedStep() {
  const { t } = useTranslation()
  const { close, leadTo } = useWaysOn(AnalyticsPage.AlreadySecuredOtherSeed)
  return (
    <ErrorView
      title={t('walletSync.alreadySecureOtherSeedError.title')}
      description={t('walletSync.alreadySecureOtherSeedError.description')}
      analyticsPage={AnalyticsPage.AlreadySecuredOtherSeed}
      cta={t('walletSync.alreadySecureOtherSeedError.cta')}
      onClick={leadTo({ flow: 'ManageBackup', step: 'DeleteBackup' }, 'Delete sync')}
      onClose={close('close')}
    />
  )
}
