import { track } from '#core/analytics/track.ts'
import type { KovaAppManifest } from '../types/kova-app-manifest.ts'

const events = {
  platformLoad: 'Platform Load',
  platformReload: 'Platform Reload',
  platformLoadFail: 'Platform Load Fail',
  platformLoadSuccess: 'Platform Load Success',
  platformSignTransactionRequested: 'Platform SignTransaction',
  platformSignTransactionFail: 'Platform SignTransaction Fail',
  platformSignTransactionSuccess: 'Platform SignTransaction Success',
  platformRequestAccountRequested: 'Platform RequestAccount',
  platformRequestAccountFail: 'Platform RequestAccount Fail',
  platformRequestAccountSuccess: 'Platform RequestAccount Success',
  platformReceiveRequested: 'Platform Receive',
  platformReceiveFail: 'Platform Receive Fail',
  platformReceiveSuccess: 'Platform Receive Success',
  platformBroadcastFail: 'Platform Broadcast Fail',
  platformBroadcastSuccess: 'Platform Broadcast Success',
  platformBroadcastOperationDetailsClick: 'Platform Broadcast OpD Clicked',
  platformStartExchangeRequested: 'Platform start Exchange Nonce request',
  platformStartExchangeSuccess: 'Platform start Exchange Nonce success',
  platformStartExchangeFail: 'Platform start Exchange Nonce fail',
  platformCompleteExchangeRequested: 'Platform complete Exchange requested',
  platformCompleteExchangeSuccess: 'Platform complete Exchange success',
  platformCompleteExchangeFail: 'Platform complete Exchange Nonce fail',
  platformSignMessageRequested: 'Platform sign message requested',
  platformSignMessageSuccess: 'Platform sign message success',
  platformSignMessageFail: 'Platform sign message fail',
  platformSignMessageUserRefused: 'Platform sign message user refused',
} as const

type Manifest = Pick<KovaAppManifest, 'id' | 'name'>
export type PlatformTracking = Record<keyof typeof events, (manifest: Manifest) => void>

/** What apps of the older interface do, for analytics. */
export function PlatformTrackingEvents(
  track: (event: string, properties: Record<string, unknown>, mandatory: null) => unknown,
): PlatformTracking {
  const report =
    (event: string) =>
    ({ id, name }: Manifest) =>
      void track(event, { platform: name, platformAppId: id }, null)
  return Object.fromEntries(
    Object.entries(events).map(([method, event]) => [method, report(event)]),
  ) as PlatformTracking
}

export const platformTracking = PlatformTrackingEvents((event, properties) =>
  track(event, properties),
)
