import type { z } from 'zod'
import type { SigningEnvironment } from '#core/crypto-assets/crypto-assets-service.ts'
import { getEnv } from '#core/env/env.ts'
import { defineError } from '#core/errors/typed-error.ts'
import { network } from '#core/network/network.ts'
import type { Params } from '#core/network/request-format.ts'
import { serviceUrl } from '#core/network/service-address.ts'

export type SigningServicesConfig = {
  /** Crypto-assets list: descriptors that hold for everyone. */
  cal: { url: string; mode: SigningEnvironment; branch: string }
  /** Metadata service: descriptors made for one request of one device. */
  metadataServiceDomain: { url: string }
  /** Who tells which contract stands behind a proxy. */
  proxySource: 'delegate' | 'safeGateway'
  /** Looks for threats in what is about to be signed. */
  web3checks: { url: string }
  /** Takes reports of how people sign. */
  reporter: { url: string }
  /** Names this application in reports. */
  appSource: string
}

/** The addresses as the settings have them now. */
export function readSigningServicesConfig(): SigningServicesConfig {
  const cal = getEnv('CAL_SERVICE_URL')
  return {
    cal: {
      url: cal && `${cal}/v1`,
      mode: 'prod',
      branch: getEnv('CAL_REF').replace(/^branch:/, '') || 'main',
    },
    metadataServiceDomain: { url: getEnv('NFT_METADATA_SERVICE') },
    proxySource: 'delegate',
    web3checks: { url: getEnv('TRANSACTION_CHECK_URL') },
    reporter: { url: getEnv('SIGNING_REPORT_URL') },
    appSource: 'desktop',
  }
}

export type ServiceRequest = {
  /** The address of the service. */
  url: string
  /** Below that address, a part for each step. May hold what a user or an app typed. */
  path: readonly (string | number)[]
  params?: Params
  /** Sent as JSON with a POST. */
  data?: unknown
  /** Whether the service may be asked again after a short failure, though `data` goes with it. */
  isQuestion?: boolean
}

/** The answer is not checked yet. */
export type AskService = (request: ServiceRequest) => Promise<unknown>

/** Milliseconds. Whoever signs waits for the answer: after that the device goes without it. */
const LONGEST_WAIT = 15_000

export const askService: AskService = async ({ url, path, params, data, isQuestion }) => {
  const answer = await network({
    method: data === undefined ? 'GET' : 'POST',
    url: serviceUrl(url, `/${path.map(encodeStep).join('/')}`),
    params,
    data,
    isQuestion,
    signal: AbortSignal.timeout(LONGEST_WAIT),
  })
  return answer.data
}

/** Empty and dotted steps would lead to another path, whatever their encoding. */
function encodeStep(step: string | number): string {
  const text = String(step)
  if (/^\.{0,2}$/.test(text)) throw new Error(`"${text}" is no part of an address`)
  return encodeURIComponent(text)
}

const ClearSigningError = defineError('ClearSigningError')

export function failure(text: string, cause?: unknown): Error {
  return new ClearSigningError(`[ContextModule] ${text}`, {}, { cause })
}

/** For the `catch` of a request: says what could not be done, and keeps the reason. */
export function failWith(text: string): (cause: unknown) => never {
  return cause => {
    throw failure(text, cause)
  }
}

/** The answer, once it has the agreed shape. */
export function readAnswer<T>(
  answer: unknown,
  schema: z.ZodType<T>,
  refusals: { empty?: string; invalid: string },
): T {
  if (!answer && refusals.empty) throw failure(refusals.empty)
  const { data, error } = schema.safeParse(answer)
  if (error) throw failure(refusals.invalid, error)
  return data as T
}
