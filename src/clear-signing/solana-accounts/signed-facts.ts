import { z } from 'zod'
import { toError } from '#core/errors/typed-error.ts'
import { hexToBytes } from '#device/apdu/hex.ts'
import type { Certificate } from '#device/commands/load-certificate.ts'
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
  const bytes = hexToBytes(text)
  if (!bytes) throw failure(refusal)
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
