import type { ReactNode } from 'react'
import { getManagerPath } from '#renderer/shell/routes/device-pages.ts'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import { getCurrentDevice } from '#renderer/shell/store/devices.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { AppNotInstalledView } from './app-not-installed-view.tsx'
import { AppUnavailableView } from './app-unavailable-view.tsx'
import { CounterfeitDeviceView } from './counterfeit-device-view.tsx'
import type { ErrorScreenProps } from './error-screen-props.ts'
import { FirmwareNotRecognizedView } from './firmware-not-recognized-view.tsx'
import { GenericErrorView } from './generic-error-view.tsx'
import { LockedDeviceView } from './locked-device-view.tsx'
import { NoSuchAppOnProviderView } from './no-such-app-view.tsx'

/** By the error's name. All others share one screen. */
const screens: Record<string, (props: ErrorScreenProps) => ReactNode> = {
  AppNotInstalled: MissingApps,
  CounterfeitDevice: CounterfeitDeviceView,
  FirmwareNotRecognized: FirmwareNotRecognizedView,
  LockedDeviceError: LockedDeviceView,
  NoSuchAppOnProvider: NoSuchAppOnProviderView,
  UnsupportedFeatureError: AppUnavailableView,
}

/** What went wrong, and what the user can do now. */
export function DeviceActionErrorScreen(props: ErrorScreenProps) {
  const currentDevice = useAppSelector(getCurrentDevice)
  const { error, device = currentDevice } = props
  const Screen = screens[error.name] ?? GenericErrorView
  return <Screen inlineRetry {...props} device={device} />
}

function MissingApps({ error, onOpenManager }: ErrorScreenProps) {
  const { appNames = [] } = error as { appNames?: string[] }
  const leaveForManager = useWayTo(getManagerPath(appNames))
  const openManager = onOpenManager ? () => onOpenManager(appNames) : leaveForManager
  return <AppNotInstalledView appNames={appNames} onOpenManager={openManager} />
}
