import { ConsentGatedReporter } from '#core/observability/signing-reporter.ts'
import type { SigningReporter } from '../core/signing-events.ts'
import { askService, readSigningServicesConfig } from '../core/signing-services.ts'

/** Reports leave only with the user's consent, which the application knows. */
export const signingReporter: SigningReporter = {
  report: event => ConsentGatedReporter.report(event),
  signReport: event => ConsentGatedReporter.report(event),
}

type Report = Record<string, unknown>

/** What a report tells about the application and the device; the rest is about the chain. */
const ofEnvironment = {
  always: ['modelId', 'signerAppVersion', 'deviceVersion'],
  ifKnown: ['platform', 'appVersion', 'platformOS', 'platformVersion', 'kovaAppContext'],
}
const ofChain: Record<string, { always: string[]; ifKnown: string[] }> = {
  ETH: {
    always: ['signatureId', 'signingMethod', 'targetAddress', 'chainId', 'blindSignReason'],
    ifKnown: ['selectorId', 'clearSigningType', 'partialContextErrors'],
  },
  SOL: {
    always: ['signatureId', 'signingMethod', 'targetAddress', 'blindSignReason'].concat(
      ...['programIds', 'unrecognizedPrograms'],
    ),
    ifKnown: ['transactionSignature'],
  },
}

/** Takes both kinds of event; only the newer one names its chain. */
export async function sendSigningReport(
  event: Report,
  { reporter, appSource: source } = readSigningServicesConfig(),
  ask = askService,
): Promise<void> {
  const fields = typeof event.chain === 'string' ? ofChain[event.chain] : undefined
  const data = fields
    ? {
        isBlindSign: event.isBlindSign,
        sessionId: event.sessionId ?? null,
        envData: { ...pick(event, ofEnvironment), source },
        chain: event.chain,
        chainData: pick(event, fields),
      }
    : { ...event, source }
  await ask({ url: reporter.url, path: [fields ? 'v2' : 'v1', 'blind-signing-events'], data })
}

function pick(event: Report, { always, ifKnown }: { always: string[]; ifKnown: string[] }): Report {
  const known = ifKnown.filter(name => event[name] !== undefined)
  return Object.fromEntries([...always, ...known].map(name => [name, event[name]]))
}
