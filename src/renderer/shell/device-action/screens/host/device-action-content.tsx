import { type ComponentType, Suspense, useEffect, useEffectEvent } from 'react'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import type { AnalyticsFlowLocation } from '#renderer/shell/analytics/flow-locations.ts'
import {
  useTrackAddAccountDeviceErrors,
  useTrackReceiveDeviceErrors,
} from '#renderer/shell/analytics/use-track-device-errors.ts'
import { useKeepUnlocked } from '#renderer/shell/lock/keep-unlocked.ts'
import {
  analyticsConsentSelector,
  shownModelIdSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useTrackGenericDAppDeviceEvents } from '../location/use-track-generic-dapp-device-events.ts'
import { DeviceActionLoadingScreen } from '../prompts/device-action-loading-screen.tsx'
import type { ShownRequest } from '../shown-request.ts'
import { chooseDeviceStep, type DeviceActionStatus } from './device-step.ts'
import { type StepViews, stepViews } from './step-views.tsx'

export type DeviceActionReporting<Result> = {
  /** Once for each time that the action comes to a result. */
  onResult?: ((result: Result) => void) | undefined
  onError?: ((error: Error) => void) | undefined
  /** Takes the place of leaving for the device manager when apps are missing. */
  onOpenManager?: ((appNames: string[]) => void) | undefined
  /** Drawn in place of the usual ones. The same object each time. */
  views?: Partial<StepViews> | undefined
  /** Drawn from the result on. */
  Result?: ComponentType<Result> | undefined
  /** Where in the wallet it runs, for the analytics. */
  location?: AnalyticsFlowLocation | undefined
  analyticsPropertyFlow?: string | undefined
  /** The model that the pictures show while no device is known. */
  overridesPreferredDeviceModel?: DeviceModelId | undefined
  /** In milliseconds. */
  connectLoadingDelayMs?: number | undefined
  connectLoadingStartedAt?: number | undefined
  connectTroubleshootingDelayMs?: number | undefined
}

type Props<Result> = DeviceActionReporting<Result> & {
  status: DeviceActionStatus
  request?: unknown
  payload: Result | null
}

/** Draws the step that a running device action has reached. */
export function DeviceActionContent<Result extends object>(props: Props<Result>) {
  const { status, request, payload, Result, location, analyticsPropertyFlow, onOpenManager } = props
  const usualModelId = useAppSelector(shownModelIdSelector)
  const isTrackingEnabled = useAppSelector(analyticsConsentSelector)
  const step = chooseDeviceStep(status)
  const reported = { ...status, location, isTrackingEnabled }
  useTrackGenericDAppDeviceEvents(reported)
  useTrackAddAccountDeviceErrors({ ...reported, userMustConnectDevice: step === 'connect' })
  useTrackReceiveDeviceErrors(reported)
  useReports(props)
  useKeepUnlocked(step === 'installApp' || step === 'sending')

  if (payload) return Result ? <Result {...payload} /> : <DeviceActionLoadingScreen />
  const View = props.views?.[step] ?? stepViews[step]
  const preferredModelId = props.overridesPreferredDeviceModel ?? usualModelId
  return (
    <section aria-live="polite" className="flex w-full flex-col items-center justify-center p-24">
      {/* The screens of a coin family may still have to load. */}
      <Suspense fallback={<DeviceActionLoadingScreen />}>
        <View
          status={status}
          request={(request ?? {}) as ShownRequest}
          modelId={status.device?.modelId ?? preferredModelId}
          location={location}
          analyticsPropertyFlow={analyticsPropertyFlow}
          patience={{
            initialLoadingMs: props.connectLoadingDelayMs,
            loadingStartedAt: props.connectLoadingStartedAt,
            troubleshootingDelayMs: props.connectTroubleshootingDelayMs,
          }}
          onOpenManager={onOpenManager}
        />
      </Suspense>
    </section>
  )
}

function useReports<Result>({ status, payload, onResult, onError }: Props<Result>) {
  const { error } = status
  const reportResult = useEffectEvent(() => payload && onResult?.(payload))
  const reportError = useEffectEvent(onError ?? (() => {}))
  // The payload is a new object each time.
  const hasResult = payload !== null
  useEffect(() => {
    if (hasResult) reportResult()
  }, [hasResult])
  useEffect(() => {
    if (error) reportError(error)
  }, [error])
}
