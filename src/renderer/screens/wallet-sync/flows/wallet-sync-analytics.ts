import { track } from '#core/analytics/track.ts'

/** Names of the pages in analytics reports. */
export const AnalyticsPage = {
  Onboarding: 'Onboarding',
  PostOnboarding: 'Post Onboarding',
  OnboardingSync: 'Onboarding Sync',
  Manager: 'Manager',
  Accounts: 'Accounts',
  Settings: 'Settings',
  SettingsGeneral: 'Settings General',
  SendFlow: 'Send Flow',
  Activation: 'Activate Taliso Sync',
  SyncMethod: 'Sync method',
  PinCode: 'Pin code',
  PinCodeError: 'Pin code error',
  UnbackedError: 'Unbacked error',
  AlreadySecuredSameSeed: 'Already secured with the same seed',
  AlreadySecuredOtherSeed: 'Already secured with another seed',
  Loading: 'Loading',
  KeyCreated: 'Key created',
  KeyUpdated: 'Key updated',
  ConfirmDeleteBackup: 'Confirm delete backup',
  BackupDeleted: 'Backup deleted',
  BackupDeletionError: 'Backup deletion error',
  ManageInstances: 'Manage instances',
  InstanceRemovalSuccess: 'Instance removal success',
  Unsecured: 'Unsecured device',
  AutoRemove: 'Instance removes itself',
} as const
export type AnalyticsPage = (typeof AnalyticsPage)[keyof typeof AnalyticsPage]
export { AnalyticsPage as WalletSyncAnalyticsPage }

const FLOW = 'Taliso Sync'
let analyticsFlow: string | undefined

/** What opened the drawer, for the reports that come from inside. */
export function setWalletSyncAnalyticsFlow(name?: string): void {
  analyticsFlow = name
}

export const getWalletSyncAnalyticsFlow = () => analyticsFlow ?? FLOW

type Click = { button: string; page?: string; flow?: string | undefined }
type Action = { button: string; step: string; flow?: string | undefined }

const onClickTrack = (click: Click) => void track('button_clicked', click)
const onActionTrack = (action: Action) => void track('button_clicked', action)

export function useWalletSyncAnalytics() {
  return { onClickTrack, onActionTrack, flow: getWalletSyncAnalyticsFlow() }
}
