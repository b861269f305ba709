import { useTranslation } from '#core/display/use-translation.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { DeviceActionErrorScreen } from '../../host/host.ts'
import type { DeviceActionErrorScreenProps } from '../../host/host-types.ts'

export type ErrorDisplayProps = Omit<
  DeviceActionErrorScreenProps,
  't' | 'managerAppName' | 'requireFirmwareUpdate'
>

/** Any error on the screen that device actions show theirs on. */
export function ErrorDisplay(props: ErrorDisplayProps) {
  const { t } = useTranslation()
  return (
    <DeviceActionErrorScreen
      {...props}
      t={t}
      managerAppName={getManagerAppName(props.error)}
      requireFirmwareUpdate={isErrorNamed(props.error, 'LatestFirmwareVersionRequired')}
    />
  )
}

/** The device app that the device manager can repair. */
export function getManagerAppName(error: Error & { managerAppName?: string }): string | undefined {
  return isErrorNamed(error, 'ManagerNotEnoughSpace', 'OutdatedApp', 'UpdateYourApp')
    ? error.managerAppName
    : undefined
}
