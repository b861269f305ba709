import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react'
import { useNavigate, useParams } from 'react-router'
import { TrackPage } from '#core/analytics/track-components.tsx'
import {
  type DeviceModelId,
  deviceModelIdOr,
  getDeviceModel,
} from '#core/device-models/device-model.ts'
import type { OnboardingStep } from '#device/commands/secure-element-flags.ts'
import { OnboardingFrame } from '#renderer/screens/onboarding/container/onboarding-frame.tsx'
import { useFinishOnboarding } from '#renderer/screens/onboarding/container/use-finish-onboarding.ts'
import { DeviceNotice } from '#renderer/screens/onboarding/device/device-notice.tsx'
import { DeviceNow } from '#renderer/screens/onboarding/device/device-now.tsx'
import { useRestovaOnboardingStatus } from '#renderer/shell/restova/use-restova-onboarding-status.ts'
import { setIsOnboardingReceiveFlow } from '#renderer/shell/store/onboarding.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { COMPANION_ANALYTICS_FLOW } from '../steps/companion-flow.ts'
import { InstallSetOfAppsStep } from './apps/install-set-of-apps-step.tsx'
import { COMPLETION } from './companion-pages.ts'
import { SyncOnboardingCompanionLayout } from './layout/sync-onboarding-companion-layout.tsx'
import { SyncOnboardingHeader } from './layout/sync-onboarding-header.tsx'
import { isFirstPanelDone } from './layout/two-step-companion.tsx'
import { useTroubleshootingDrawer } from './layout/use-troubleshooting-drawer.ts'
import { isCardOffered, NEW_SEED, RESTOVA_SEED } from './progress/find-step.ts'
import { isStepAfter, type SyncOnboardingStepKey } from './progress/step-order.ts'
import { type Companion, useCompanion } from './progress/use-companion.ts'
import { useDeviceSteps } from './progress/use-device-steps.tsx'
import { useCheckDrawers } from './software-check/use-check-drawers.tsx'

/** Stands beside a touchscreen device that sets itself up, and goes on as the device does. */
export default function SyncOnboardingCompanion() {
  const modelId = deviceModelIdOr(useParams().deviceModelId, 'tavro')
  return (
    <OnboardingFrame>
      <CompanionPage key={modelId} modelId={modelId} />
    </OnboardingFrame>
  )
}

const DESYNC_DELAY = 1500

function CompanionPage({ modelId }: { modelId: DeviceModelId }) {
  const companion = useCompanion(modelId)
  const { device, isLost, isStrange, check, hasSyncStep, memory, keep } = companion
  const { stepKey = 'Check' } = companion
  const steps = useDeviceSteps(companion, modelId)
  const top = useRef<HTMLDivElement>(null)
  const isScrolled = useIsOutOfSight(top)
  const leave = useExit(companion, useCheckDrawers(check, modelId))
  const shownStep = useEnd(stepKey, memory.seedConfiguration)
  useTroubleshootingDrawer(isLost, modelId)
  useRestovaOnboardingStatus(memory.seedConfiguration === RESTOVA_SEED ? 'restova_seed' : undefined)
  useReceiveFlowEnd()

  const { productName } = getDeviceModel(modelId)
  const isDeviceDone = isFirstPanelDone(stepKey, hasSyncStep)
  const complete = () => keep({ areAppsDone: true })
  return (
    <>
      <TrackPage
        category={`Set up ${productName}`}
        name={stepKey}
        flow={COMPANION_ANALYTICS_FLOW}
      />
      <SyncOnboardingHeader
        displayTitle={isScrolled}
        companionStep={isDeviceDone ? 'second-step' : 'first-step'}
        onClose={leave}
      />
      <div ref={top} />
      {isStrange ? (
        <main className="px-40 pt-[20vh]">
          <DeviceNotice
            surprise="alreadySetUp"
            modelId={modelId}
            // It may be another device than the one that was checked.
            onChangeUseCase={() => {
              keep({ isKnown: true, check: undefined, seedConfiguration: 'already_seeded' })
              check.restart()
            }}
          />
        </main>
      ) : (
        <SyncOnboardingCompanionLayout
          isDesyncOverlayOpen={isLost}
          desyncOverlayDelay={DESYNC_DELAY}
          productName={productName}
          deviceName={device?.deviceName || productName}
          steps={steps}
          activeStepKey={shownStep}
          hasSyncStep={hasSyncStep}
          isNewSeed={memory.seedConfiguration === NEW_SEED}
          seedConfiguration={memory.seedConfiguration}
          handleComplete={complete}
          installStep={<InstallSetOfAppsStep device={device} onComplete={complete} />}
          device={
            !isDeviceDone && (
              <DeviceNow
                modelId={modelId}
                isConnected={device !== null}
                isLocked={companion.isLocked}
                state={getShownState(companion)}
                useCase={null}
                hasHelp={!isLost} // Nobody could click it below the overlay. A drawer helps soon.
              />
            )
          }
        />
      )}
    </>
  )
}

/** Some of the device's screens are not in the state that it tells. */
function getShownState({ state, stepKey, check }: Companion): Companion['state'] {
  if (!state) return null
  const { phase, isRunning } = check
  const show = (currentOnboardingStep: OnboardingStep) => ({ ...state, currentOnboardingStep })
  if (phase.name === 'update' && phase.offers.isUpdateUnfinished) return show('Unknown')
  const isWaiting = !state.isOnboarded && stepKey === 'Check'
  if (isRunning || isWaiting) return show('OnboardingEarlyCheck')
  if (isCardOffered(state)) return show('RestoreDrusk')
  return state
}

/** The memory brings them back to where they were. */
function useExit({ device, check, stepKey }: Companion, askToStopCheck: () => void): () => void {
  const navigate = useNavigate()
  const { recordOnboarding, leaveOnboarding } = useFinishOnboarding()
  return () => {
    if (device && check.isRunning) return askToStopCheck()
    if (!stepKey || !isStepAfter(stepKey, 'Seed')) return void navigate('/')
    recordOnboarding(device)
    leaveOnboarding()
  }
}

const REST = { Ready: 1000, Success: 2000 }

/** After the last step a moment to see that all is done, then the completion. */
function useEnd(
  stepKey: SyncOnboardingStepKey,
  seedConfiguration: string | undefined,
): SyncOnboardingStepKey {
  const navigate = useNavigate()
  const [isSuccess, setSuccess] = useState(false)
  const isReady = stepKey === 'Ready'
  const complete = useEffectEvent(
    () => void navigate(COMPLETION, { state: { seedConfiguration }, replace: true }),
  )
  useEffect(() => {
    if (!isReady) return
    const timer = isSuccess
      ? setTimeout(() => complete(), REST.Success)
      : setTimeout(() => setSuccess(true), REST.Ready)
    return () => clearTimeout(timer)
  }, [isReady, isSuccess])
  return isReady && isSuccess ? 'Success' : stepKey
}

/** Who leaves halfway is no longer in the onboarding's own flow. */
function useReceiveFlowEnd(): void {
  const dispatch = useAppDispatch()
  useEffect(
    () => () => void dispatch(setIsOnboardingReceiveFlow({ isFlow: false, isSuccess: false })),
    [dispatch],
  )
}

function useIsOutOfSight(mark: RefObject<Element | null>): boolean {
  const [isGone, setGone] = useState(false)
  useEffect(() => {
    if (!mark.current) return
    const observer = new IntersectionObserver(([entry]) => setGone(!entry?.isIntersecting))
    observer.observe(mark.current)
    return () => observer.disconnect()
  }, [mark])
  return isGone
}
