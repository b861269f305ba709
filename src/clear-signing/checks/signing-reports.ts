import { ConsentGatedReporter } from '#core/observability/signing-reporter.ts'
import { createLogger } from '#device/kit/logger.ts'
import type { SigningReporter } from '../core/signing-events.ts'
import { askService, failWith, readSigningServicesConfig } from '../core/signing-services.ts'

const logger = createLogger(['ContextModule', 'HttpSignReporterDatasource'])

/** Reports leave only with the user's consent, which the application knows. */
export const signingReporter: SigningReporter = {
  report: event => ConsentGatedReporter.report(event),
  signReport: event => ConsentGatedReporter.report(event),
}

type Report = Record<string, unknown>

/** What a report tells about the application and the device; the rest is about the chain. */
const ofEnvironment = {
  always: ['modelId', 'signerAppVersion', 'deviceVersion', 'source'],
  ifKnown: ['platform', 'appVersion', 'platformOS', 'platformVersion', 'kovaAppContext'],
}
const ofChain: Record<string, { always: string[]; ifKnown: string[] }> = {
  ETH: {
    always: ['signatureId', 'signingMethod', 'targetAddress', 'chainId', 'blindSignReason'],
    ifKnown: ['selectorId', 'clearSigningType', 'partialContextErrors'],
  },
  SOL: {
    always: [
      'signatureId',
      'signingMethod',
      'targetAddress',
      'blindSignReason',
      'programIds',
      'unrecognizedPrograms',
    ],
    ifKnown: ['transactionSignature'],
  },
}

/** Takes both kinds of event; only the newer one names its chain. */
export async function sendSigningReport(
  report: Report,
  { reporter, appSource } = readSigningServicesConfig(),
  ask = askService,
): Promise<void> {
  const event = { ...report, source: appSource }
  const fields = typeof report.chain === 'string' ? ofChain[report.chain] : undefined
  const data = fields
    ? {
        isBlindSign: report.isBlindSign,
        sessionId: report.sessionId ?? null,
        envData: pick(event, ofEnvironment),
        chain: report.chain,
        chainData: pick(event, fields),
      }
    : event
  logger.debug('[report] Posting signing event', { data })
  const refusal = fields
    ? 'HttpSignReporterDatasource: Failed to report signing event'
    : 'HttpBlindSigningReporterDatasource: Failed to report blind signing event'
  const path = [fields ? 'v2' : 'v1', 'blind-signing-events']
  await ask({ url: reporter.url, path, data }).catch(failWith(refusal))
}

function pick(event: Report, { always, ifKnown }: { always: string[]; ifKnown: string[] }): Report {
  const known = ifKnown.filter(name => event[name] !== undefined)
  return Object.fromEntries([...always, ...known].map(name => [name, event[name]]))
}
