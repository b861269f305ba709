import { delay, type Observable, of } from 'rxjs'
import { OutdatedApp } from '#core/errors/device-errors.ts'
import type { AppCommandParams } from './app-request.ts'
import type { ConnectAppEvent } from './connect-app-event.ts'
import { type DeviceTarget, runDeviceJob } from './device-job.ts'
import { prepareApp } from './prepare-app.ts'

/** Gets an app open on a device. The last event is `opened`. */
export type ConnectAppExec = (
  target: DeviceTarget & { request: AppCommandParams },
) => Observable<ConnectAppEvent>

export function connectAppWithDmk({
  allowNonOnboardedDevice = false,
}: {
  allowNonOnboardedDevice?: boolean
} = {}): ConnectAppExec {
  return ({ request, ...target }) =>
    runDeviceJob(target, tools =>
      prepareApp(tools, request, { allowNonOnboardedDevice, onOutdatedApp: refuseOutdatedApp }),
    )
}

async function refuseOutdatedApp(managerAppName: string): Promise<void> {
  throw new OutdatedApp(undefined, { managerAppName })
}

const MOCK_DURATION = 200

/** For `MOCK`: there is no device, and everything is fine with it. */
export const connectMockApp: ConnectAppExec = ({ request: { appName } }) =>
  of<ConnectAppEvent>({ type: 'opened', app: { name: appName, version: '1.0.0' } }).pipe(
    delay(MOCK_DURATION),
  )
