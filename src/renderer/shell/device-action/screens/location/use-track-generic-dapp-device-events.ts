import { useEffect, useRef } from 'react'
import { track } from '#core/analytics/track.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { AnalyticsFlowLocation, ConnectionType } from '#renderer/shell/analytics/flow-locations.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'

export type GenericDAppDeviceState = {
  location: AnalyticsFlowLocation | undefined
  device: Device | null
  error: Error | null
  allowManagerRequested: boolean
  requestOpenApp: string | null
  openedAppName?: string | null | undefined
  /** The user's consent to analytics. */
  isTrackingEnabled: boolean
  isLocked: boolean
  inWrongDeviceForAccount?: unknown
}

/** Reports what the device does while it signs for a decentralised application. */
export function useTrackGenericDAppDeviceEvents(state: GenericDAppDeviceState): void {
  const { location, device, error, allowManagerRequested, requestOpenApp } = state
  const { openedAppName, isTrackingEnabled, isLocked, inWrongDeviceForAccount } = state
  const wasManagerRequested = useRef(false)
  const appsToOpen = useRef(new Set<string>())

  useEffect(() => {
    if (location !== AnalyticsFlowLocation.genericDAppTransactionSend) return
    const apps = appsToOpen.current
    const hasOpenedApp = Boolean(openedAppName && apps.has(openedAppName))
    if (hasOpenedApp) apps.clear()
    const events = {
      'Secure Channel approved': wasManagerRequested.current && !allowManagerRequested && !error,
      'Secure Channel refused': isErrorNamed(error, 'UserRefusedAllowManager'),
      'Wrong device association': inWrongDeviceForAccount,
      'User opened app': hasOpenedApp,
      'User refused to open app': apps.size > 0 && isErrorNamed(error, 'UserRefusedOnDevice'),
      'Connection failed': isErrorNamed(error, 'CantOpenDevice'),
      'Transport error': isErrorNamed(error, 'TransportError'),
      'Device locked': isLocked || isErrorNamed(error, 'LockedDeviceError'),
    }
    const properties = {
      deviceType: device?.modelId,
      connectionType: device?.wired ? ConnectionType.USB : ConnectionType.BLE,
      platform: 'ZVK',
      page: location,
    }
    for (const [event, hasHappened] of Object.entries(events)) {
      if (hasHappened) void track(event, properties, { mandatory: isTrackingEnabled })
    }
    if (requestOpenApp) apps.add(requestOpenApp)
    wasManagerRequested.current = allowManagerRequested
  }, [
    location,
    device,
    error,
    allowManagerRequested,
    requestOpenApp,
    openedAppName,
    isTrackingEnabled,
    isLocked,
    inWrongDeviceForAccount,
  ])
}
