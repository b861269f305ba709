import type { ReactNode } from 'react'
import type { AnalyticsProperties } from '#core/analytics/analytics-hub.ts'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import type { DeviceIntent } from '#device/intents/device-intent.ts'
import type {
  DeviceInitializationInput,
  DeviceInitializerConfig,
} from '#device/intents/ensure-app-ready.ts'

export type IntentViewProps<JobState, ExtraProps = unknown> = {
  /** Absent until the job tells its first. */
  jobState?: JobState | undefined
  extraProps: ExtraProps
  onClose(): void
}

export type ViewedIntent = DeviceIntent<(props: IntentViewProps<never, never>) => ReactNode>

export type DeviceConnectionParams = {
  /** Every model when empty. */
  acceptedDeviceModelIds: DeviceModelId[]
}

export type DeviceIntentExecutorRequest = {
  enabled: boolean
  /** Names the calling flow in the analytics. */
  sourceFlow: string
  analyticsProperties?: AnalyticsProperties | undefined
  deviceConnectionParams: DeviceConnectionParams
  deviceInitializationInput: DeviceInitializationInput
  initializerConfig?: DeviceInitializerConfig | undefined
  /** Made once for each run: another `uuid` is another run. */
  intent: ViewedIntent
  intentComponentExtraProps?: unknown
  onExecutorStateChanged?(state: { type: string }): void
  onIntentJobStateChanged?(jobState: unknown): void
  onIntentJobComplete?(result: unknown): void
  onIntentJobError?(error: unknown): void
  /** A new one ends the run as closing does, but without `onUserCancel`. */
  cancelIntentRequestId?: string | number | undefined
  /** The user closed the dialog, also after the job's end: the caller then stops drawing it. */
  onUserCancel?(): void
}
