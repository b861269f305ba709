import type { DeviceConnectionResult } from '#device/intents/connect-device.ts'
import { useDeviceQuickActions } from '#renderer/shell/device-action/use-device-quick-actions.ts'
import type { DeviceConnectionParams } from '../executor/executor-request.ts'
import { ConnectDeviceStateView } from './connect-device-state-view.tsx'
import { useConnectedDevice } from './use-connected-device.ts'

type Props = {
  deviceConnectionParams: DeviceConnectionParams
  onConnected(result: DeviceConnectionResult): void
}

export function DeviceConnectionComponent(props: Props) {
  const { handleConnect, handleBuyDevice } = useDeviceQuickActions()
  return (
    <ConnectDeviceStateView
      state={useConnectedDevice(props)}
      onConnectTalisoDevice={handleConnect}
      onBuyTalisoDevice={handleBuyDevice}
    />
  )
}
