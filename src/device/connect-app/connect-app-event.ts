import type { DeviceStepEvent } from './device-job.ts'

export type AppVersion = { name: string; version: string }

export type ConnectAppEvent =
  | DeviceStepEvent
  /** The device was to open an app that it does not have. It asks nothing any more. */
  | { type: 'app-missing' }
  | { type: 'listed-apps'; installedAppVersions: AppVersion[] }
  | { type: 'installing-app'; appName: string; progress: number }
  | { type: 'opened'; app: AppVersion; derivedAddress?: string }
