import { defineError, isErrorNamed, toError } from '#core/errors/typed-error.ts'

export type HttpFailure = {
  /** The HTTP status, when the server answered at all. */
  status?: number
  /** "ECONNABORTED" marks a time-out. */
  code?: string
  /** Milliseconds until the server wants to be asked again, where it says so. */
  retryAfter?: number
  method?: string
  url?: string
  /** What the server said, for those who know its form. */
  body?: unknown
}

export const TalisoAPI4xx = defineError<HttpFailure>('TalisoAPI4xx')
export const TalisoAPI5xx = defineError<HttpFailure>('TalisoAPI5xx')
/** The service wants to be asked less. */
export const ExplorerRateLimitError = defineError<HttpFailure>('ExplorerRateLimitError')
export const NetworkDown = defineError<HttpFailure>('NetworkDown')
/** An answer that is neither a result nor a plain refusal, such as a redirection without a target. */
export const UnexpectedHttpAnswer = defineError<HttpFailure>('UnexpectedHttpAnswer')

const kinds = [
  TalisoAPI4xx,
  TalisoAPI5xx,
  ExplorerRateLimitError,
  NetworkDown,
  UnexpectedHttpAnswer,
].map(({ name }) => name)

export type HttpError = Error & HttpFailure

/** Tells by name, since errors lose their class on the way between processes. */
export function isHttpError(error: unknown): error is HttpError {
  return isErrorNamed(error, ...kinds)
}

export const isBusy = (error: unknown): error is HttpError =>
  isErrorNamed(error, 'ExplorerRateLimitError')

/** Whether the service is down, or cannot keep up. */
export function isOutage(error: unknown): error is HttpError {
  if (!isHttpError(error)) return false
  const { status } = error
  return (
    status === undefined ||
    isBusy(error) ||
    isUnreachable(error) ||
    (status >= 500 && !isRefusal(error))
  )
}

/** So a server answers everything whose service has gone away behind it. The service itself sends no page. */
const isUnreachable = ({ status, body }: HttpError): boolean =>
  status === 404 && typeof body === 'string' && /^\s*<(!doctype|html)\b/i.test(body)

/** Some services refuse a single question with status 500, and their form tells that they are there. */
function isRefusal({ status, body }: HttpError): boolean {
  if (!(body instanceof Object)) return false
  // So a Tezos node lists its reasons.
  if (Array.isArray(body)) return status === 500 && Boolean(body[0]?.id)
  const isFromRosetta = 'retriable' in body && typeof body.retriable === 'boolean'
  const isFromGrpcGateway = status === 500 && 'details' in body && Array.isArray(body.details)
  return isFromRosetta || isFromGrpcGateway || (status === 500 && isFromJsonRpc(body))
}

/** It keeps the codes up to -32000 for failures of the server itself. */
function isFromJsonRpc(body: { jsonrpc?: unknown; error?: { code?: unknown } | null }): boolean {
  const { jsonrpc, error } = body
  return typeof jsonrpc === 'string' && typeof error?.code === 'number' && error.code > -32000
}

export function isTimeout(error: unknown): boolean {
  return isHttpError(error) && error.code === 'ECONNABORTED'
}

/** What a service may not know. It says so with status 404; every other failure is thrown. */
export async function findOnService<T>(request: Promise<T>): Promise<T | undefined> {
  try {
    const answer = await request
    // As when a connection is cut between two servers. It would count as nothing.
    if (answer === '') throw new UnexpectedHttpAnswer('the answer is empty')
    return answer
  } catch (error) {
    if (!isHttpError(error) || error.status !== 404) throw error
    if (isOutage(error)) throw new TalisoAPI5xx(error.message, {}, { cause: error })
    return undefined
  }
}

/** Whether a service knows what has this name. An answer to something else, such as `{}`, says nothing of it. */
export async function isKnownTo(request: Promise<unknown>, name: string): Promise<boolean> {
  const answer = (await findOnService(request)) ?? undefined
  if (answer === undefined) return false
  if (JSON.stringify(answer).toLowerCase().includes(name.toLowerCase())) return true
  throw new UnexpectedHttpAnswer('the answer does not name what was asked for')
}

/** So fails who cannot make anything of an answer, in this code or in a chain's library. */
const readingErrors = [
  'Error',
  'TypeError',
  'RangeError',
  'SyntaxError',
  'ZodError',
  'DecodingError',
  'DeserializationError',
  'ProtocolError',
]

/**
 * What was thrown while a chain or a service was only read, as users can be told it: if no error says
 * what was wrong, it is what the service has answered.
 */
export function toReadingError(thrown: unknown): Error {
  const error = toError(thrown)
  if (!isErrorNamed(error, ...readingErrors)) return error
  return new UnexpectedHttpAnswer(error.message, {}, { cause: error })
}

export function httpErrorToJson(error: HttpError): HttpFailure & { name: string; message: string } {
  const { name, message, status, code, method, url } = error
  return { name, message, status, code, method, url }
}
