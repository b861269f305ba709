import { useEffect } from 'react'
import type { DeviceActionHook } from '#device/connect-app/device-action-hook.ts'
import { getCurrentDevice } from '#renderer/shell/store/devices.slice.ts'
import { setLastSeenDevice } from '#renderer/shell/store/settings/settings.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { DeprecationNotice, useDeprecation } from '../deprecation/deprecation-notice.tsx'
import type { ShownRequest } from '../shown-request.ts'
import { DeviceActionContent, type DeviceActionReporting } from './device-action-content.tsx'
import { DeviceActionOnboardingGate } from './device-action-onboarding-gate.tsx'
import type { DeviceActionStatus } from './device-step.ts'

export type DeviceActionScreenProps<Request, State, Result> = DeviceActionReporting<Result> & {
  /** The same one for as long as the screen is shown. */
  action: DeviceActionHook<Request, State, Result>
  request: Request
}

/** Runs a device action on the connected device and shows what it needs of the user. */
export function DeviceActionScreen<
  Request,
  State extends DeviceActionStatus,
  Result extends object,
>(props: DeviceActionScreenProps<Request, State, Result>) {
  return (
    <DeviceActionOnboardingGate location={props.location}>
      <RunningAction {...props} />
    </DeviceActionOnboardingGate>
  )
}

function RunningAction<Request, State extends DeviceActionStatus, Result extends object>({
  action,
  request,
  ...reporting
}: DeviceActionScreenProps<Request, State, Result>) {
  const device = useAppSelector(getCurrentDevice)
  const deprecation = useDeprecation(device, (request ?? {}) as ShownRequest, reporting.location)
  const status = action.useHook(deprecation ? null : device, request)
  useRememberedDevice(status)
  if (deprecation) return <DeprecationNotice {...deprecation} />
  return (
    <DeviceActionContent
      {...reporting}
      status={status}
      request={request}
      payload={action.mapResult(status)}
    />
  )
}

/** Other screens show the device that was last in use, also while it is away. */
function useRememberedDevice({ device, deviceInfo, opened }: DeviceActionStatus) {
  const dispatch = useAppDispatch()
  useEffect(() => {
    if (!device || !(deviceInfo || opened)) return
    const { modelId, deviceName } = device
    const lastSeenDevice = { modelId, deviceName, ...(deviceInfo && { deviceInfo }) }
    dispatch(setLastSeenDevice({ lastSeenDevice }))
  }, [device, deviceInfo, opened, dispatch])
}
