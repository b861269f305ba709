import { map } from 'rxjs'
import {
  type AppRequest,
  getAddressVerificationTarget,
  matchDerivedAddress,
  resolveAppRequest,
} from './app-request.ts'
import type { ConnectAppExec } from './connect-app.ts'
import type { AppVersion, ConnectAppEvent } from './connect-app-event.ts'
import { type DeviceActionHook, useDeviceEvents } from './device-action-hook.ts'
import { type DeviceProgress, initialProgress, reduceDeviceEvents } from './device-progress.ts'
import type { SelectedDevice } from './selected-device.ts'

type State = DeviceProgress & {
  opened: boolean
  openedAppName: string | null
  appAndVersion: AppVersion | null
  /** Known once the device had to tell them. */
  installedAppVersions: AppVersion[]
  /** Progress goes from 0 to 1. */
  installingApp: { appName: string; progress: number } | null
  /** The device derives another address than this account has. */
  inWrongDeviceForAccount: { accountName: string } | null
}

export type ConnectAppState = State & { onRetry(): void }
export type ConnectAppResult = { device: SelectedDevice; appAndVersion: AppVersion | null }

/** Gets the app of an account, of a currency or of a name open on the selected device. */
export function connectAppAction(
  connect: ConnectAppExec,
): DeviceActionHook<AppRequest, ConnectAppState, ConnectAppResult> {
  return {
    useHook(device, request) {
      const params = resolveAppRequest(request)
      // A sync may give the account another fresh address: no reason to start again.
      const { requiresDerivation: _, ...job } = params
      return useDeviceEvents({
        device,
        name: 'app',
        job: JSON.stringify({ ...job, account: request.account?.id }),
        run: ({ deviceId, deviceName }) =>
          connect({ deviceId, deviceName, request: params }).pipe(
            map(event => ({ ...event, inWrongDeviceForAccount: findMismatch(event, request) })),
          ),
        initial,
        reduce,
      })
    },
    mapResult: ({ device, opened, inWrongDeviceForAccount, appAndVersion }) =>
      device && opened && !inWrongDeviceForAccount ? { device, appAndVersion } : null,
  }
}

function findMismatch(event: ConnectAppEvent, { account }: AppRequest) {
  if (event.type !== 'opened' || !account) return null
  const match = matchDerivedAddress(getAddressVerificationTarget(account), event.derivedAddress)
  return match.status === 'mismatch' ? { accountName: match.accountName } : null
}

const initial: State = {
  ...initialProgress,
  opened: false,
  openedAppName: null,
  appAndVersion: null,
  installedAppVersions: [],
  installingApp: null,
  inWrongDeviceForAccount: null,
}

type Event = ConnectAppEvent & Pick<State, 'inWrongDeviceForAccount'>

const reduce = reduceDeviceEvents<State, Event>(initial, {
  'app-missing': () => ({ isLoading: true }),
  'listed-apps': ({ installedAppVersions }) => ({ isLoading: true, installedAppVersions }),
  'installing-app': ({ appName, progress }) => ({ installingApp: { appName, progress } }),
  'ask-open-app': ({ appName }) => ({ requestOpenApp: appName, installingApp: null }),
  opened: ({ app, inWrongDeviceForAccount }) => ({
    opened: true,
    openedAppName: app.name,
    appAndVersion: app,
    installingApp: null,
    inWrongDeviceForAccount,
  }),
})
