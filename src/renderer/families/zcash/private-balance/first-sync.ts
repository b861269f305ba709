import type { ZcashAccount } from '#coins/zcash/account.ts'
import { track } from '#core/analytics/track.ts'
import type { Account } from '#core/model/account.ts'

/** When the private balance of an account was enabled, until its first scan has ended. */
const startTimes = new Map<string, number>()

export function recordFirstSyncStart(accountId: string, now = Date.now()): void {
  startTimes.set(accountId, now)
}

const MINUTE = 60_000
const buckets: [below: number, name: string][] = [
  [5 * MINUTE, 'under_5m'],
  [30 * MINUTE, '5m_30m'],
  [120 * MINUTE, '30m_2h'],
  [360 * MINUTE, '2h_6h'],
]

export const getDurationBucket = (duration: number) =>
  buckets.find(([below]) => duration < below)?.[1] ?? 'over_6h'

function report(accountId: string, outcome: 'completed' | 'failed', now: number): void {
  const start = startTimes.get(accountId)
  if (start === undefined) return
  startTimes.delete(accountId)
  void track(`zcash_private_balance_first_sync_${outcome}`, {
    currency: 'zcash',
    durationBucket: getDurationBucket(now - start),
    ...(outcome === 'failed' && { reason: 'sync_error' }),
  })
}

export const trackFirstSyncFailure = (accountId: string, now = Date.now()) =>
  report(accountId, 'failed', now)

/** Looks at the accounts as they are now. */
export function trackFirstSyncs(accounts: Account[], now = Date.now()): void {
  for (const accountId of startTimes.keys()) {
    const account: ZcashAccount | undefined = accounts.find(({ id }) => id === accountId)
    const { syncState, lastSyncError } = account?.privateInfo ?? {}
    if (!account) startTimes.delete(accountId)
    else if (syncState === 'complete') report(accountId, 'completed', now)
    else if (syncState === 'stopped' && lastSyncError) report(accountId, 'failed', now)
  }
}

const reasons: Record<string, string[]> = {
  user_refused: ['UserRefusedOnDevice'],
  device_error: [
    'DisconnectedDevice',
    'DisconnectedDeviceDuringOperation',
    'LockedDeviceError',
    'CantOpenDevice',
    'TransportInterfaceNotAvailable',
    'TransportRaceCondition',
  ],
  app_error: [
    'WrongAppForCurrency',
    'UpdateYourApp',
    'FirmwareOrAppUpdateRequired',
    'UnsupportedV6SourceTransaction',
  ],
}

export function classifyEnableFailure({ name }: Error): string {
  return Object.keys(reasons).find(reason => reasons[reason]?.includes(name)) ?? 'unknown'
}
