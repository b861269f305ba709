import { useEffect, useEffectEvent } from 'react'
import { page, track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useWalletSyncEntryPoint } from '#design/host/host.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Desktop, Mobile, Refresh } from '#design/norva/icons/icon-set.tsx'
import { walletSyncDrawerVisibleSelector } from '#renderer/screens/wallet-sync/flows/wallet-sync-ui.slice.ts'
import { setSkipDrawerVisibility } from '#renderer/shell/store/onboarding.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { COMPANION_ANALYTICS_FLOW as flow } from './companion-flow.ts'
import { SkipWalletSyncDrawer } from './skip-wallet-sync-drawer.tsx'

type Props = {
  isTalisoSyncActive: boolean
  deviceName: string
  /** Which way the user took to a recovery phrase, for analytics. */
  seedConfiguration: string | undefined
  handleContinue(): void
}

const REST_MILLISECONDS = 2000

/** Offers to have the same accounts here and on the phone. */
export function WalletSyncStep(props: Props) {
  const { isTalisoSyncActive, deviceName, seedConfiguration, handleContinue } = props
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const { openDrawer } = useWalletSyncEntryPoint({
    entryPoint: 'onboarding',
    needEligibleDevice: true,
    onboardingNewDevice: true,
  })
  const isDrawerOpen = useAppSelector(walletSyncDrawerVisibleSelector)

  const isDone = isTalisoSyncActive && !isDrawerOpen
  const report = useEffectEvent(() => {
    const category = `Set up ${deviceName}: Step 4 Taliso Sync Success`
    void page({ category, props: { seedConfiguration, flow } })
  })
  const goOn = useEffectEvent(handleContinue)
  useEffect(() => {
    if (!isDone) return
    report()
    const rest = setTimeout(() => goOn(), REST_MILLISECONDS)
    return () => clearTimeout(rest)
  }, [isDone])

  function synchronize() {
    void track('button_clicked', { button: 'Continue', flow, seedConfiguration })
    openDrawer()
  }
  function offerToSkip() {
    void track('button_clicked', { button: 'Maybe later', flow, seedConfiguration })
    dispatch(setSkipDrawerVisibility(true))
  }
  return (
    <div className="flex flex-col items-center gap-16 text-center text-base">
      <div className="flex items-center gap-12 text-interactive">
        <Mobile size={24} />
        <Refresh size={20} />
        <Desktop size={24} />
      </div>
      <div className="flex flex-col gap-8">
        <h4 className="body-1-semi-bold">{t('syncOnboarding.manual.sync.title')}</h4>
        <p className="body-2 text-balance text-muted">
          {t('syncOnboarding.manual.sync.description')}
        </p>
      </div>
      {!isTalisoSyncActive && (
        <>
          <ActionButton isFull onClick={synchronize}>
            {t('common.continue')}
          </ActionButton>
          <ActionButton size="sm" appearance="no-background" onClick={offerToSkip}>
            {t('syncOnboarding.manual.sync.skipButton')}
          </ActionButton>
        </>
      )}
      <SkipWalletSyncDrawer
        deviceName={deviceName}
        seedConfiguration={seedConfiguration}
        onSkip={handleContinue}
        handleSync={synchronize}
      />
    </div>
  )
}
