import { z } from 'zod'
import { readHex } from '#core/encoding/hex.ts'
import { toError } from '#core/errors/typed-error.ts'
import type { Certificate } from '#device/commands/load-certificate.ts'
import type { Logger } from '#device/kit/logger.ts'
import type { ClearSignContext } from '../core/clear-sign-context.ts'
import { type LoaderTools, type SigningKey, toErrorContext } from '../core/context-loader.ts'
import { failure } from '../core/signing-services.ts'

type FactRequest<Answer> = {
  /** Who asks, as its errors say it. */
  source: string
  /** What is asked for, and about what. */
  fact: string
  subject: string
  path: (string | number)[]
  params: Record<string, string>
  schema: z.ZodType<Answer>
}

/** Signed together with a challenge of the device, so that it holds for this one only. */
export async function askForFact<Answer>(
  { config, ask }: LoaderTools,
  { source, fact, subject, path, params, schema }: FactRequest<Answer>,
): Promise<Answer> {
  const { url } = config.metadataServiceDomain
  const answer = await ask({ url, path, params }).catch(error => {
    throw failure(`${source}: Failed to fetch ${fact}: ${toError(error).message}`, error)
  })
  const { data, error } = schema.safeParse(answer)
  if (error) {
    const reason = z.prettifyError(error)
    throw failure(`${source}: malformed response for ${subject}: ${reason}`, error)
  }
  return data as Answer
}

/** Of hexadecimal text. */
export function toDescriptor(text: string, refusal: string): Uint8Array {
  const bytes = readHex(text)
  if (!bytes) throw failure(`${refusal}: no hexadecimal text`)
  return bytes
}

/** The device believes none of these facts without. */
export async function needCertificate(
  { loadCertificate }: LoaderTools,
  { keyId, keyUsage }: SigningKey,
  targetDevice: string,
  /** Who needs it, and what it is called there. */
  subject: string,
): Promise<Certificate> {
  const certificate = await loadCertificate({ keyId, keyUsage, targetDevice })
  if (!certificate) throw failure(`${subject} is missing`)
  return certificate
}

/** One context for each request, in their order. What fails costs only its own. */
export function loadEach<Request>(
  requests: readonly Request[],
  load: (request: Request) => Promise<ClearSignContext>,
): Promise<ClearSignContext[]> {
  return Promise.all(requests.map(request => load(request).catch(toErrorContext)))
}

/** For a `catch`: support can read why the device shows less, and the failure goes on. */
export function logFailure(
  log: Logger['warn'],
  text: string,
  place: object = {},
): (error: unknown) => never {
  return error => {
    log(text, { data: { ...place, error: toError(error).message } })
    throw error
  }
}

type DescriptorRequests<Request, Fact extends SigningKey> = {
  requests: readonly Request[]
  deviceModelId: string
  logger: Logger
  /** What is asked for, in logs and errors. */
  label: string
  /** The answer names the key that signed it. */
  fetch(request: Request): Promise<Fact>
  toContext(fact: Fact, certificate: Certificate): ClearSignContext
  /** The request as it stands in logs. */
  describe(request: Request): object
}

export function fetchDescriptorsWithCertificates<Request, Fact extends SigningKey>(
  tools: LoaderTools,
  definition: DescriptorRequests<Request, Fact>,
): Promise<ClearSignContext[]> {
  const { requests, deviceModelId, logger, label, fetch, toContext, describe } = definition
  logger.debug(`[load] Fetching ${label} descriptors`, { data: { count: requests.length } })
  return loadEach(requests, async request => {
    const warn = (what: string) =>
      logFailure(logger.warn, `[load] ${label} ${what}`, describe(request))
    const fact = await fetch(request).catch(warn('fetch failed'))
    const certificate = await needCertificate(
      tools,
      fact,
      deviceModelId,
      `${label}: certificate`,
    ).catch(warn('certificate missing'))
    return toContext(fact, certificate)
  })
}
