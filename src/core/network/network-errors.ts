import { defineError } from '#core/errors/typed-error.ts'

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
export const NetworkDown = defineError<HttpFailure>('NetworkDown')
/** An answer that is neither a result nor a plain refusal, such as a redirection without a target. */
export const UnexpectedHttpAnswer = defineError<HttpFailure>('UnexpectedHttpAnswer')

const kinds = [TalisoAPI4xx, TalisoAPI5xx, NetworkDown, UnexpectedHttpAnswer].map(
  ({ name }) => name,
)

export type HttpError = Error & HttpFailure

/** Tells by name, since errors lose their class on the way between processes. */
export function isHttpError(error: unknown): error is HttpError {
  return error instanceof Object && 'name' in error && kinds.includes(String(error.name))
}

/** Whether the service is down, or cannot keep up. */
export function isOutage({ status, body }: HttpError): boolean {
  return status === undefined || status === 429 || (status >= 500 && !isRosettaRefusal(body))
}

/** Services of that form refuse with status 500, and tell whether it may change. */
const isRosettaRefusal = (body: unknown): boolean =>
  body instanceof Object && 'retriable' in body && typeof body.retriable === 'boolean'

export function isTimeout(error: unknown): boolean {
  return isHttpError(error) && error.code === 'ECONNABORTED'
}

/** What a service may not know. It says so with status 404; every other failure is thrown. */
export async function findOnService<T>(request: Promise<T>): Promise<T | undefined> {
  try {
    return await request
  } catch (error) {
    if (isHttpError(error) && error.status === 404) return undefined
    throw error
  }
}

export function httpErrorToJson(error: HttpError): HttpFailure & { name: string; message: string } {
  const { name, message, status, code, method, url } = error
  return { name, message, status, code, method, url }
}
