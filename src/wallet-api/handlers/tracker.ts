import { track } from '#core/analytics/track.ts'
import type { KovaAppManifest } from '../types/kova-app-manifest.ts'

const requests = [
  'receive',
  'signTransaction',
  'signRawTransaction',
  'signMessage',
  'startExchange',
  'bitcoinFamilyAccountXpub',
  'bitcoinFamilyAccountAddress',
  'bitcoinFamilyAccountAddresses',
  'bitcoinFamilyAccountPublicKey',
  'accountGetPublicKey',
  'completeExchange',
] as const
/** Too many, or part of a request. */
const steps = ['broadcast', 'deviceExchange'] as const

type Report = (
  manifest: Pick<KovaAppManifest, 'id' | 'name'>,
  properties?: Record<string, unknown>,
) => void
export type RequestName = (typeof requests)[number]
type StepName = (typeof steps)[number]
export type WalletApiTracker = Record<
  | `${RequestName}Requested`
  | `${RequestName | StepName}${'Success' | 'Fail'}`
  | 'startExchangeNoParams',
  Report
>

/** Tells analytics what apps ask for and how it ends. */
export const walletApiTracker = Object.fromEntries(
  [
    ...requests.map(name => `${name}Requested`),
    ...[...requests, ...steps].flatMap(name => [`${name}Success`, `${name}Fail`]),
    'startExchangeNoParams',
  ].map(name => [name, reportAs(`WalletAPI ${name}`)]),
) as WalletApiTracker

function reportAs(event: string): Report {
  return ({ id, name }, properties) =>
    void track(event, { ...properties, walletAppId: id, walletAppName: name })
}

type Tracked = { manifest: KovaAppManifest; tracking: WalletApiTracker }

/** Reports the request, and then its success or its failure. */
export function withReports<Result>(
  app: Tracked,
  request: RequestName,
  job: () => Promise<Result>,
  properties?: Record<string, unknown>,
): Promise<Result> {
  app.tracking[`${request}Requested`](app.manifest, properties)
  return withOutcome(app, request, job, properties)
}

export async function withOutcome<Result>(
  app: Tracked,
  step: RequestName | StepName,
  job: () => Promise<Result>,
  properties?: Record<string, unknown>,
): Promise<Result> {
  const result = await withFailure(app, step, job, properties)
  app.tracking[`${step}Success`](app.manifest, properties)
  return result
}

/** For what comes before the step itself: getting through it is no success yet. */
export async function withFailure<Result>(
  { manifest, tracking }: Tracked,
  step: RequestName | StepName,
  job: () => Promise<Result>,
  properties?: Record<string, unknown>,
): Promise<Result> {
  try {
    return await job()
  } catch (error) {
    tracking[`${step}Fail`](manifest, properties)
    throw error
  }
}
