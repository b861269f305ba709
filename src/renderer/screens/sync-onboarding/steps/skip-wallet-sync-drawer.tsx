import { page, track } from '#core/analytics/track.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { SideDrawer } from '#design/older/drawer/side-drawer.tsx'
import {
  isSkipDrawerOpenSelector,
  setSkipDrawerVisibility,
} from '#renderer/shell/store/onboarding.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { COMPANION_ANALYTICS_FLOW as flow } from './companion-flow.ts'

type Props = {
  deviceName: string
  seedConfiguration: string | undefined
  onSkip(): void
  handleSync(): void
}

export function SkipWalletSyncDrawer({ deviceName, seedConfiguration, onSkip, handleSync }: Props) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const close = () => dispatch(setSkipDrawerVisibility(false))

  function skip() {
    void track('button_clicked', { button: 'Yes, skip', flow, seedConfiguration })
    const category = `Set up ${deviceName}: Step 4 Taliso Sync Reject`
    void page({ category, props: { seedConfiguration, flow } })
    close()
    onSkip()
  }
  function synchronize() {
    void track('button_clicked', { button: 'Enable sync', flow, seedConfiguration })
    close()
    handleSync()
  }
  return (
    <SideDrawer
      direction="left"
      forceDisableFocusTrap
      isOpen={useAppSelector(isSkipDrawerOpenSelector)}
      onRequestClose={close}
    >
      <TrackPage
        category="Drawer: Skip Taliso sync confirmation"
        flow={flow}
        seedConfiguration={seedConfiguration}
      />
      <div className="my-auto flex flex-col gap-24 p-40 text-center">
        <div className="flex flex-col gap-8">
          <h3 className="heading-4-semi-bold text-balance text-base">
            {t('syncOnboarding.manual.sync.skipTitle')}
          </h3>
          <p className="body-2 text-balance text-muted">
            {t('syncOnboarding.manual.sync.skipDescription')}
          </p>
        </div>
        <div className="flex flex-col gap-12">
          <ActionButton size="lg" isFull onClick={skip}>
            {t('syncOnboarding.manual.sync.skipConfirm')}
          </ActionButton>
          <ActionButton size="lg" isFull appearance="gray" onClick={synchronize}>
            {t('syncOnboarding.manual.sync.skipNo')}
          </ActionButton>
        </div>
      </div>
    </SideDrawer>
  )
}
