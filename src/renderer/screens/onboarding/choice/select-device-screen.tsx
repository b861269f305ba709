import { useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { track } from '#core/analytics/track.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import {
  type DeviceModelId,
  getDeviceModel,
  isSyncOnboardingSupported,
} from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import { hasCompletedOnboardingSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { ONBOARDING_ANALYTICS_FLOW, useOnboardingContext } from '../container/onboarding-context.ts'
import { readOnboardingMemory } from '../container/onboarding-memory.ts'
import { OnboardingTopBar } from '../pieces/onboarding-top-bar.tsx'
import { CounterfeitWarningModal } from './counterfeit-warning-modal.tsx'
import { DeviceSelectionList } from './device-selection-list.tsx'

const event = 'Onboarding Device - Selection'
const flow = ONBOARDING_ANALYTICS_FLOW

/** From here touchscreen models set themselves up, and the tutorial guides owners of the others. */
export function SelectDeviceScreen() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const goBack = usePreviousPage()
  const { setDeviceModelId } = useOnboardingContext()
  const isWarned = useFeature('zvwOnboardingCounterfeitWarningTouchscreens').enabled
  const [pending, setPending] = useState<DeviceModelId | null>(null)
  const [isWarningOpen, setWarningOpen] = useState(false)

  function select(modelId: DeviceModelId) {
    void track(event, { deviceModelId: modelId, flow })
    if (isWarned && isSyncOnboardingSupported(modelId)) {
      setPending(modelId)
      setWarningOpen(true)
    } else {
      goOn(modelId)
    }
  }

  function goOn(modelId: DeviceModelId) {
    if (isSyncOnboardingSupported(modelId)) {
      void navigate(`/onboarding/sync/${modelId}`)
    } else {
      setDeviceModelId(modelId)
      void navigate('/onboarding/select-use-case')
    }
  }

  return (
    <div className="flex min-h-screen flex-col">
      <TrackPage category={event} flow={flow} />
      <OnboardingTopBar onClickPrevious={goBack} />
      <main className="flex grow flex-col items-center justify-center gap-40 px-40 pb-80">
        <UnfinishedSetUp />
        <h1 className="text-center heading-2-semi-bold text-balance">
          {t('onboarding.screens.selectDevice.title')}
        </h1>
        <DeviceSelectionList onClick={select} />
      </main>
      {pending && (
        <CounterfeitWarningModal
          open={isWarningOpen}
          deviceModelId={pending}
          onProceed={() => {
            setWarningOpen(false)
            goOn(pending)
          }}
          onDismiss={() => setWarningOpen(false)}
        />
      )}
    </div>
  )
}

function usePreviousPage(): () => void {
  const navigate = useNavigate()
  const { state } = useLocation()
  const isOnboarded = useAppSelector(hasCompletedOnboardingSelector)
  const openHelp = useWayTo('/settings/help')
  if (state?.fromQuickAction) return () => navigate('/')
  if (isOnboarded) return openHelp ?? (() => navigate('/'))
  return () => navigate('/onboarding/welcome')
}

/** For who closed the window halfway. */
function UnfinishedSetUp() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const [{ deviceModelId, path }] = useState(readOnboardingMemory)
  if (!deviceModelId || !path) return null
  const { productName } = getDeviceModel(deviceModelId)
  return (
    <Banner
      className="w-560 max-w-full"
      title={t('onboarding.unfinished.title', { productName })}
      description={t('onboarding.unfinished.description')}
      primaryAction={
        <ActionButton size="sm" onClick={() => navigate(path)}>
          {t('onboarding.unfinished.goOn')}
        </ActionButton>
      }
    />
  )
}
