import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { track } from '#core/analytics/track.ts'
import { getEnv } from '#core/env/env.ts'
import {
  connectDeviceUseCase,
  type DeviceConnectionResult,
} from '#device/intents/connect-device.ts'
import {
  type ConnectDeviceState,
  classifyConnectDeviceFailure,
} from '#device/intents/connect-device-state.ts'
import { useDeviceManagementKit } from '#device/kit/use-device-management-kit.ts'
import { knownDevicesSelector } from '#renderer/shell/store/known-devices.slice.ts'
import { setLastSeenDevice } from '#renderer/shell/store/settings/settings.slice.ts'
import { lastSeenDeviceSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import {
  getTransportLabel,
  labelTransport,
  useExecutorAnalytics,
} from '../executor/executor-analytics.tsx'
import type { DeviceConnectionParams } from '../executor/executor-request.ts'

type Connection = {
  deviceConnectionParams: DeviceConnectionParams
  onConnected(result: DeviceConnectionResult): void
}

/** Connects the device in use, or one that the user chooses, for as long as the caller is shown. */
export function useConnectedDevice({ deviceConnectionParams, onConnected }: Connection) {
  const [state, setState] = useState<ConnectDeviceState>({ type: 'Loading' })
  const knownDevices = useAppSelector(knownDevicesSelector)
  const dmk = useDeviceManagementKit()
  const remember = useRememberedDevice()
  const { sourceFlow: flow, analyticsProperties, reportFailure } = useExecutorAnalytics()
  const reported = useRef(new Set<string>())

  function report(event: string, device?: { modelId: string; transport?: string }) {
    if (reported.current.has(event)) return
    reported.current.add(event)
    const matchedDevice = device && { ...device, matchedDevice: device.modelId }
    void track(event, { flow, ...analyticsProperties, ...matchedDevice })
  }

  const acceptedDeviceModelIds = deviceConnectionParams.acceptedDeviceModelIds
  // Devices that become known meanwhile do not interrupt the choice.
  const connect = useEffectEvent(() =>
    connectDeviceUseCase({
      dmk,
      knownDevices,
      acceptedDeviceModelIds,
      mockServerTransportEnabled: getEnv('MOCK_SERVER_TRANSPORT'),
      onConnected(result) {
        const { modelId, type } = result.connectedDevice
        report('device_connected', { modelId, transport: getTransportLabel(type === 'USB') })
        remember(result)
        onConnected(result)
      },
    }).subscribe(next => {
      setState(next)
      reportFailure(classifyConnectDeviceFailure(next, labelTransport))
      if (next.type === 'Discovering' || next.type === 'WaitingForSelectedDevice')
        report('device_prompted')
      if (next.type === 'Connecting') {
        const { deviceModelId: modelId, transport } = next.device
        report('device_connecting', { modelId, transport: labelTransport(transport) })
      }
    }),
  )
  // Callers may build the same list anew each time.
  const models = acceptedDeviceModelIds.join()
  // biome-ignore lint/correctness/useExhaustiveDependencies: another list is another choice
  useEffect(() => {
    const connection = connect()
    return () => connection.unsubscribe()
  }, [models])
  return state
}

/** Other screens show the device that was last in use, also while it is away. */
function useRememberedDevice() {
  const dispatch = useAppDispatch()
  const lastSeen = useAppSelector(lastSeenDeviceSelector)
  return ({ connectedDevice: { modelId }, compatDeviceName }: DeviceConnectionResult) => {
    const known = lastSeen?.modelId === modelId ? lastSeen : undefined
    const lastSeenDevice = { ...known, modelId, deviceName: compatDeviceName }
    dispatch(setLastSeenDevice({ lastSeenDevice }))
  }
}
