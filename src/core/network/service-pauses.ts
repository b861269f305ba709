import { failWhenAborted } from '#core/async/retry.ts'
import { type HttpError, isHttpError, isOutage } from './network-errors.ts'

/** So many failures in a row, without an answer between them, begin a pause. */
const TOLERATED_FAILURES = 3
/** Milliseconds. Each further failure doubles the pause. */
const FIRST_PAUSE = 1000
const LONGEST_PAUSE = 5 * 60_000

type Outage = {
  failures: number
  /** How many pauses there were: what was asked before the last one says nothing new. */
  pauses: number
  pause: number
  resumesAt: number
  latestError?: HttpError
  /** After a pause, one request finds out for all others whether the service is back. */
  probe?: Promise<void> | undefined
}

const outages = new Map<string, Outage>()

/**
 * Asks a service, unless it has a pause: then what it answered last is the answer, at once. So a
 * service that is down, or cannot keep up, is left in peace, however many accounts want something.
 */
export async function askUnlessPaused<Answer>(
  url: string,
  ask: () => Promise<Answer>,
  signal?: AbortSignal,
): Promise<Answer> {
  const service = nameService(url)
  const outage = outages.get(service)
  if (outage?.probe) {
    await Promise.race([outage.probe, failWhenAborted(signal)])
    return askUnlessPaused(url, ask, signal)
  }
  if (isPaused(url)) throw outage?.latestError
  const asking = observe(service, ask)
  if (outage && outage.pauses > 0) {
    const end = () => {
      outage.probe = undefined
    }
    outage.probe = asking.then(end, end)
  }
  return asking
}

export const isPaused = (url: string): boolean => getPause(url) > 0

/** Milliseconds until the service is asked again; 0 when it has no pause. */
export function getPause(url: string): number {
  const outage = outages.get(nameService(url))
  const rest = (outage?.resumesAt ?? 0) - Date.now()
  // More than the whole pause is left when the clock was set back.
  return rest > 0 && rest <= (outage?.pause ?? 0) ? rest : 0
}

/**
 * For what the user is waiting for, such as a payment or a refresh: the next request to each paused
 * service goes out.
 */
export function tryPausedServices(): void {
  // Nor does it wait for a request that somebody else has sent.
  for (const outage of outages.values()) Object.assign(outage, { resumesAt: 0, probe: undefined })
}

async function observe<Answer>(service: string, ask: () => Promise<Answer>): Promise<Answer> {
  const pausesBefore = outages.get(service)?.pauses ?? 0
  try {
    const answer = await ask()
    outages.delete(service)
    return answer
  } catch (error) {
    // A caller that gives up has learnt nothing.
    if (isHttpError(error)) {
      if (isOutage(error)) count(service, pausesBefore, error)
      else outages.delete(service)
    }
    throw error
  }
}

function count(service: string, pausesBefore: number, error: HttpError): void {
  const outage = outages.get(service) ?? { failures: 0, pauses: 0, pause: 0, resumesAt: 0 }
  outages.set(service, outage)
  if (outage.pauses !== pausesBefore) return
  outage.failures++
  outage.latestError = error
  const isTolerated = outage.pauses === 0 && outage.failures < TOLERATED_FAILURES
  if (isTolerated && error.retryAfter === undefined) return
  const pause = error.retryAfter ?? (outage.pause * 2 || FIRST_PAUSE)
  outage.pause = Math.min(Math.max(pause, FIRST_PAUSE), LONGEST_PAUSE)
  outage.resumesAt = Date.now() + outage.pause
  outage.pauses++
}

/** One host may serve several networks, each below a name of its own, and one may be down alone. */
export function nameService(url: string): string {
  return /^\w+:\/\/[^/?#]+(?:\/blockchain\/v\d+)?(?:\/[^/?#]+)?/.exec(url)?.[0] ?? url
}
