import type { DeviceActionErrorScreenProps } from '#design/host/host-types.ts'
import type { ThemeColor } from '#design/older/kit/theme/style-properties.ts'
import type { AnalyticsFlowLocation } from '#renderer/shell/analytics/flow-locations.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'

export type ErrorScreenProps = Omit<DeviceActionErrorScreenProps, 't'> & {
  device?: Device | null | undefined
  iconColor?: ThemeColor | undefined
  /** Trying again is up to this screen, not to buttons around it. */
  inlineRetry?: boolean | undefined
  location?: AnalyticsFlowLocation | undefined
  /** Takes the place of leaving for the device manager. */
  onOpenManager?: ((appNames: string[]) => void) | undefined
}
