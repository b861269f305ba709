import { useContactSupport } from '#renderer/shell/device-action/screens/errors/use-contact-support.ts'
import {
  DEVICE_SETUP,
  FIRMWARE_UPDATE,
  getManagerPath,
} from '#renderer/shell/routes/device-pages.ts'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'

/** Where the user can mend what keeps the device from being ready. Missing ways are undefined. */
export function useDeviceInitializerActions(appNames?: string[]) {
  return {
    /** The device manager shows these apps first. */
    openMyTaliso: useWayTo(getManagerPath(appNames)),
    openMyTalisoFirmwareUpdate: useWayTo(FIRMWARE_UPDATE),
    openOnboarding: useWayTo(DEVICE_SETUP),
    openSupport: useContactSupport(),
    openExperimentalSettings: useWayTo('/settings/experimental'),
  }
}
