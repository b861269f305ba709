import type { DeviceStepEvent } from './device-job.ts'

export type AppVersion = { name: string; version: string }

export type ConnectAppEvent =
  | DeviceStepEvent
  | { type: 'listed-apps'; installedAppVersions: AppVersion[] }
  | { type: 'installing-app'; appName: string; progress: number }
  | { type: 'opened'; app: AppVersion; derivedAddress?: string }
