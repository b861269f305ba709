import { type Dispatch, type SetStateAction, useState } from 'react'
import { from, lastValueFrom } from 'rxjs'
import { useTranslation } from '#core/display/use-translation.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import { SyncSkipUnderPriority } from '#core/sync/sync-components.tsx'
import { PageHeader } from '#design/older/utility-layout/page-header.tsx'
import { getDeviceInfo } from '#device/device-access/os-requests.ts'
import { withDevice } from '#device/device-access/with-device.ts'
import {
  findUnfinishedUpdate,
  type UnfinishedUpdate,
} from '#renderer/screens/firmware/unfinished-update.ts'
import { AnalyticsFlowLocation } from '#renderer/shell/analytics/flow-locations.ts'
import {
  type ManagerActionResult,
  managerAction,
} from '#renderer/shell/device-action/adapters/manager-action.ts'
import { DeviceActionScreen } from '#renderer/shell/device-action/screens/host/device-action-screen.tsx'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import { deviceInfoUpdated } from '#renderer/shell/store/settings/settings.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { InterruptedUpdate } from './interrupted-update.tsx'
import { ManagerDashboard } from './manager-dashboard.tsx'
import { ManagerDisconnected } from './manager-disconnected.tsx'

const SYNC_PRIORITY = 999

/** What is on the device, and what could be. */
export default function ManagerScreen() {
  const { t } = useTranslation()
  return (
    <div className="flex min-h-full flex-col gap-24">
      {/* Accounts wait: they would ask the same device. */}
      <SyncSkipUnderPriority priority={SYNC_PRIORITY} />
      <PageHeader title={t('manager.title')} />
      <ConnectedDevice />
    </div>
  )
}

type Connection = ManagerActionResult & { unfinished: UnfinishedUpdate | undefined }

function ConnectedDevice() {
  const [connection, setConnection] = useState<Connection | null>(null)
  const [hasReset, setHasReset] = useState(false)
  const [attempt, setAttempt] = useState(0)
  const refreshDeviceInfo = useDeviceInfoRefresh(connection, setConnection)

  async function show(result: ManagerActionResult) {
    const { device, deviceInfo, lastingId } = result
    const unfinished = await findUnfinishedUpdate(device.modelId, deviceInfo, lastingId)
    setConnection({ ...result, unfinished })
  }
  function reset() {
    setConnection(null)
    setDrawer()
    setHasReset(true)
  }

  if (connection?.result) {
    return (
      <ManagerDashboard
        {...connection}
        result={connection.result}
        onReset={reset}
        onRefreshDeviceInfo={refreshDeviceInfo}
      />
    )
  }
  if (connection) return <InterruptedUpdate {...connection} onReset={reset} />
  if (hasReset) return <ManagerDisconnected onTryAgain={setHasReset} />

  /** Whoever pulls the device out here only has to plug it in again. */
  function beginAnew(error: Error) {
    if (isErrorNamed(error, 'DisconnectedDeviceDuringOperation', 'DisconnectedDevice'))
      setAttempt(attempt + 1)
  }
  return (
    <div className="my-auto">
      <DeviceActionScreen
        key={attempt}
        onError={beginAnew}
        action={managerAction}
        request={null}
        location={AnalyticsFlowLocation.managerDashboard}
        onResult={result => void show(result)}
      />
    </div>
  )
}

function useDeviceInfoRefresh(
  connection: Connection | null,
  setConnection: Dispatch<SetStateAction<Connection | null>>,
) {
  const dispatch = useAppDispatch()
  return async () => {
    if (!connection) return
    try {
      const { deviceId } = connection.device
      const deviceInfo = await lastValueFrom(
        withDevice(deviceId)(transport => from(getDeviceInfo(transport))),
      )
      // Another device may be there by now.
      setConnection(now => (now?.device.deviceId === deviceId ? { ...now, deviceInfo } : now))
      dispatch(deviceInfoUpdated({ deviceInfo }))
    } catch (error) {
      // What is shown stays as it was.
      log('manager', 'the device could not be read again', error)
    }
  }
}
