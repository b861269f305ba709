import { delay, retry } from '#core/async/retry.ts'
import { toError } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import { redactSecrets } from '#core/log/log-text.ts'
import { bareUrl } from './bare-url.ts'
import { waitWhileBusy } from './busy-services.ts'
import { readErrorText, readHiddenRefusal } from './error-text.ts'
import { fetchAnywhere } from './fetch-anywhere.ts'
import {
  ExplorerRateLimitError,
  isBusy,
  isHttpError,
  isOutage,
  NetworkDown,
  TalisoAPI4xx,
  TalisoAPI5xx,
  UnexpectedHttpAnswer,
} from './network-errors.ts'
import { isOwnService } from './own-services.ts'
import { encodeBody, type Params, readBody, readBytes, requestUrl } from './request-format.ts'
import { askUnlessPaused, isPaused } from './service-pauses.ts'

export type NetworkConfig = {
  enableNetworkLogs: boolean
  /** Adds the bodies of answers to the logs. */
  debugHttpResponse: boolean
  talisoClientVersion: string
  /** Milliseconds. */
  getCallsTimeout: number
  getCallsRetry: number
  /** Whether a service that keeps failing is left in peace for a while. */
  pausesServices: boolean
}

export type NetworkRequest = {
  method?: string
  url: string
  /** Absent values are left out; a list repeats its key. */
  params?: Params
  paramsSerializer?: (params: Params) => string
  /** Text, bytes and forms travel as they are, everything else as JSON. */
  data?: unknown
  headers?: Record<string, string | undefined>
  /** Gives `data` as a `Uint8Array`, whatever its type. A refusal is read as text all the same. */
  asBytes?: boolean
  /** Gives whole numbers of 16 digits and more as text. */
  exactNumbers?: boolean
  /** Milliseconds; 0 for no limit. */
  timeout?: number
  /** Lets a POST that changes nothing be asked again, as every GET is. */
  isQuestion?: boolean | undefined
  signal?: AbortSignal
}

export type NetworkResponse<T> = { status: number; data: T; headers: Headers }

const config: NetworkConfig = {
  enableNetworkLogs: false,
  debugHttpResponse: false,
  talisoClientVersion: '',
  getCallsTimeout: 60_000,
  getCallsRetry: 2,
  pausesServices: false,
}

export function setNetworkConfig(changes: Partial<NetworkConfig>): void {
  Object.assign(config, changes)
}

/**
 * Sends a request and reads its answer. A question that fails for a passing reason is asked again;
 * everything else, such as a payment, is sent once. The caller checks the shape of `data`.
 */
// biome-ignore lint/suspicious/noExplicitAny: most callers read one field of an answer they know.
export function network<T = any>(request: NetworkRequest): Promise<NetworkResponse<T>> {
  const { url, signal, timeout = config.getCallsTimeout } = request
  const method = request.method?.toUpperCase() ?? 'GET'
  const isQuestion = method === 'GET' || request.isQuestion === true
  const sent = { ...request, method, timeout, isQuestion }

  const sendNow = () => (isQuestion ? sendUntilHeard<T>(sent) : send<T>(sent))
  const ask = () => (config.pausesServices ? askUnlessPaused(url, sendNow, signal) : sendNow())
  if (!isQuestion) return ask()
  const askAgain = () =>
    retry(ask, {
      maxRetry: config.getCallsRetry,
      retryCondition: error => isOutage(error) && !isBusy(error) && !isPaused(url),
      context: `${method} ${bareUrl(url)}`,
      signal,
    })
  return waitWhileBusy(url, askAgain, signal)
}

type Sent = NetworkRequest & { method: string; timeout: number; isQuestion: boolean }

/** Milliseconds of silence after which a question is sent once more, beside those before it. */
const SILENCES = [10_000, 30_000]

/**
 * A connection may have died without a word, as while the computer slept. Others wait for the answer
 * that it should bring, and a new one has it at once.
 */
async function sendUntilHeard<T>(request: Sent): Promise<NetworkResponse<T>> {
  const end = new AbortController()
  const signal = AbortSignal.any([end.signal, request.signal].filter(one => one !== undefined))
  const first = send<T>({ ...request, signal })
  const sendAfter = async (silence: number) => {
    await delay(silence, signal)
    return send<T>({ ...request, signal }).catch(error => {
      // A slow service that takes one question at a time still answers the first.
      if (isOutage(error)) return first
      throw error
    })
  }
  try {
    return await Promise.race([first, ...SILENCES.map(sendAfter)])
  } finally {
    end.abort()
  }
}

async function send<T>(request: Sent): Promise<NetworkResponse<T>> {
  const { method } = request
  const url = requestUrl(request)
  const { body, contentType } = encodeBody(request.data)
  const headers = requestHeaders(request, contentType)
  const timeout = request.timeout ? AbortSignal.timeout(request.timeout) : undefined
  const signal = AbortSignal.any([timeout, request.signal].filter(one => one !== undefined))
  const startedAt = Date.now()
  try {
    const response = await fetchAnywhere(url, { method, headers, body, signal })
    const isRead = !request.asBytes || !response.ok
    const data = isRead ? await readBody(response, request.exactNumbers) : await readBytes(response)
    logRequest(request, startedAt, response.status, isRead ? data : undefined)
    if (!response.ok) throw refusal(request, response, data, readErrorText(data))
    const hidden = request.isQuestion && readHiddenRefusal(data)
    if (hidden) throw refusal(request, response, data, hidden)
    return { status: response.status, data: data as T, headers: response.headers }
  } catch (error) {
    if (isHttpError(error)) throw error
    request.signal?.throwIfAborted()
    logRequest(request, startedAt, 'failed', toError(error).message)
    throw timeout?.aborted ? timedOut(request) : unreachable(request, error)
  }
}

function requestHeaders({ url, headers = {} }: Sent, contentType: string | undefined): Headers {
  const all = new Headers()
  const values = {
    'Content-Type': contentType,
    // Nodes and explorers would learn of each address that it belongs to a hardware wallet.
    'X-Taliso-Client-Version': (isOwnService(url) && config.talisoClientVersion) || undefined,
  }
  for (const [name, value] of [...Object.entries(values), ...Object.entries(headers)])
    if (value !== undefined) all.set(name, value)
  return all
}

function refusal(
  request: Sent,
  { status, headers }: Response,
  data: unknown,
  message = `status code ${status}`,
): Error {
  const Kind = findKind(status, message)
  const error = new Kind(message, {
    ...where(request),
    status,
    ...readRetryAfter(headers.get('Retry-After')),
  })
  // Not a field like the others: those are logged.
  return Object.defineProperty(error, 'body', { value: data })
}

function findKind(status: number, message: string): typeof TalisoAPI4xx {
  const isBusy =
    status === 429 || ([200, 403].includes(status) && /(rate|frequency) limit/i.test(message))
  if (isBusy) return ExplorerRateLimitError
  // Some nodes say so that no block held a transaction in time.
  if (status === 408) return TalisoAPI5xx
  return status >= 500 ? TalisoAPI5xx : status >= 400 ? TalisoAPI4xx : UnexpectedHttpAnswer
}

/** Seconds, or a date. */
function readRetryAfter(text: string | null): { retryAfter?: number } {
  if (!text) return {}
  const retryAfter = /^\d+$/.test(text) ? Number(text) * 1000 : Date.parse(text) - Date.now()
  return retryAfter > 0 ? { retryAfter } : {}
}

function timedOut(request: Sent): Error {
  const message = `timeout of ${request.timeout}ms exceeded`
  return new NetworkDown(message, { ...where(request), code: 'ECONNABORTED' })
}

function unreachable(request: Sent, cause: unknown): Error {
  return new NetworkDown(undefined, where(request), { cause })
}

function where({ method, url }: Sent): { method: string; url: string } {
  return { method, url: bareUrl(url) }
}

function logRequest(request: Sent, startedAt: number, outcome: number | 'failed', data: unknown) {
  if (!config.enableNetworkLogs) return
  const { method, url } = where(request)
  const message = `${outcome} ${method} ${url} (${Date.now() - startedAt}ms)`
  const type = outcome === 'failed' || outcome >= 400 ? 'network-error' : 'network-success'
  log(type, message, config.debugHttpResponse ? redactSecrets(data) : undefined)
}
