import { track } from '#core/analytics/track.ts'
import type { KovaAppManifest } from '../types/kova-app-manifest.ts'

const requests = [
  ...['receive', 'signTransaction', 'signRawTransaction', 'signMessage', 'broadcast'],
  ...['bitcoinFamilyAccountXpub', 'bitcoinFamilyAccountAddress', 'bitcoinFamilyAccountAddresses'],
  ...['bitcoinFamilyAccountPublicKey', 'accountGetPublicKey', 'startExchange', 'completeExchange'],
  'deviceExchange',
] as const
const outcomes = ['Requested', 'Success', 'Fail'] as const

type Report = (
  manifest: Pick<KovaAppManifest, 'id' | 'name'>,
  properties?: Record<string, unknown>,
) => void
export type AppRequestName = (typeof requests)[number]
export type WalletApiTracker = Record<
  `${AppRequestName}${(typeof outcomes)[number]}` | 'startExchangeNoParams',
  Report
>

/** Tells analytics what apps ask for and how it ends. */
export const walletApiTracker = Object.fromEntries(
  [
    ...requests.flatMap(request => outcomes.map(outcome => `${request}${outcome}`)),
    'startExchangeNoParams',
  ].map(name => [name, reportAs(`WalletAPI ${name}`)]),
) as WalletApiTracker

function reportAs(event: string): Report {
  return ({ id, name }, properties) =>
    void track(event, { walletAppId: id, walletAppName: name, ...properties })
}

type Tracked = { manifest: KovaAppManifest; tracking: WalletApiTracker }

/** Reports the request, and then its success or its failure. */
export async function withReports<Result>(
  { manifest, tracking }: Tracked,
  request: AppRequestName,
  job: () => Promise<Result>,
  properties?: Record<string, unknown>,
): Promise<Result> {
  tracking[`${request}Requested`](manifest, properties)
  try {
    const result = await job()
    tracking[`${request}Success`](manifest, properties)
    return result
  } catch (error) {
    tracking[`${request}Fail`](manifest, properties)
    throw error
  }
}
