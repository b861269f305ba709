import { useState } from 'react'
import { connectAppAction } from '#device/connect-app/use-connect-app.ts'
import { AnalyticsFlowLocation } from '#renderer/shell/analytics/flow-locations.ts'
import { chooseConnectAppExec } from '#renderer/shell/device-action/adapters/choose-executor.ts'
import { DeviceActionScreen } from '#renderer/shell/device-action/screens/host/device-action-screen.tsx'
import type { Device } from '#renderer/shell/store/devices.slice.ts'

const keyRingApp = { appName: 'Taliso Sync' }

/** Gets the app open that holds the device's side of the key ring. */
export function DeviceStep({ goNext }: { goNext(device: Device): void }) {
  const [action] = useState(() => connectAppAction(chooseConnectAppExec()))
  return (
    <DeviceActionScreen
      action={action}
      request={keyRingApp}
      location={AnalyticsFlowLocation.talisoSync}
      onResult={({ device }) => goNext(device)}
    />
  )
}
