import { useEffect, useRef } from 'react'
import { track } from '#core/analytics/track.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { AnalyticsFlowLocation, ConnectionType } from './flow-locations.ts'

type Failure = Error | null | undefined

type SharedProps = {
  location: AnalyticsFlowLocation | undefined
  device: Device | null | undefined
  error?: Failure
  isLocked?: boolean | null | undefined
  /** The user's consent to analytics. */
  isTrackingEnabled: boolean
}

type AddAccountProps = SharedProps & {
  requestOpenApp?: string | null | undefined
  userMustConnectDevice?: boolean | null | undefined
}

/** Reports what keeps the device from adding an account. */
export function useTrackAddAccountDeviceErrors(props: AddAccountProps): void {
  const { location, device, error, isTrackingEnabled } = props
  const { requestOpenApp, userMustConnectDevice, isLocked } = props
  const lastDevice = useRef<Device>(undefined)
  const lastRequest = useRef(requestOpenApp)

  useEffect(() => {
    if (location !== AnalyticsFlowLocation.addAccountModal) return
    const { modelId, wired } = device ?? lastDevice.current ?? {}
    const connectionType = wired === undefined ? undefined : connectionOf(wired)
    const wasAskedToOpenApp = Boolean(lastRequest.current)
    report({ page: 'Add account modal', modelId, connectionType, isTrackingEnabled }, [
      error?.name === 'CantOpenDevice' && 'Connection failed',
      error?.name === 'TransportRaceCondition' && 'Transport race condition',
      error?.name === 'TransportError' && 'Transport error',
      error?.name === 'UserRefusedOnDevice' && wasAskedToOpenApp && 'Open app denied',
      userMustConnectDevice && 'Device connection lost',
      (isLocked || error?.name === 'LockedDeviceError') && 'Device locked',
    ])
    lastRequest.current = requestOpenApp
    if (device) lastDevice.current = device
  }, [location, device, error, isTrackingEnabled, requestOpenApp, userMustConnectDevice, isLocked])
}

type ReceiveProps = SharedProps & {
  verifyAddressError?: Failure
  inWrongDeviceForAccount?: unknown
}

/** Reports what keeps the device from confirming an address. */
export function useTrackReceiveDeviceErrors(props: ReceiveProps): void {
  const { location, device, error, isTrackingEnabled } = props
  const { verifyAddressError, inWrongDeviceForAccount, isLocked } = props

  useEffect(() => {
    if (location !== AnalyticsFlowLocation.receiveModal) return
    const connectionType = connectionOf(Boolean(device?.wired))
    report({ page: 'Receive', modelId: device?.modelId, connectionType, isTrackingEnabled }, [
      error?.name === 'UserRefusedOnDevice' && 'Open app denied',
      error?.name === 'TransportRaceCondition' && 'Transport race condition',
      error?.name === 'CantOpenDevice' && 'Connection failed',
      error?.name === 'TransportError' && 'Transport error',
      (isLocked || error?.name === 'LockedDeviceError') && 'Device locked',
      verifyAddressError?.name === 'UserRefusedAddress' && 'Address confirmation rejected',
      Boolean(inWrongDeviceForAccount) && 'Wrong device association',
    ])
  }, [
    location,
    device,
    error,
    isTrackingEnabled,
    isLocked,
    verifyAddressError,
    inWrongDeviceForAccount,
  ])
}

type Circumstances = {
  page: string
  modelId: string | undefined
  connectionType: ConnectionType | undefined
  isTrackingEnabled: boolean
}

function report(circumstances: Circumstances, events: (string | false | null | undefined)[]) {
  const { page, modelId, connectionType, isTrackingEnabled } = circumstances
  const properties = { deviceType: modelId, connectionType, platform: 'ZVK', page }
  for (const event of events) {
    if (event) void track(event, properties, { mandatory: isTrackingEnabled })
  }
}

function connectionOf(isWired: boolean): ConnectionType {
  return isWired ? ConnectionType.USB : ConnectionType.BLE
}
