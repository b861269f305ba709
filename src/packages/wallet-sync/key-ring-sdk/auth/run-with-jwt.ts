import { log } from '#core/log/log.ts'
import { TrustchainNotAllowed, TrustchainOutdated } from '../trustchain.ts'
import { ServiceMessage } from './service-format.ts'
import type { JWT } from './trustchain-api.ts'

/** Use the known JWT, renew it first, or log in anew. */
export type JwtPolicy = 'cache' | 'refresh' | 'no-cache'

export type JwtErrorFlags = {
  hasExpired: boolean
  canBeRefreshed: boolean
  isNotPermitted: boolean
  isTrustchainOutdated: boolean
  /** Any other refusal: logging in anew may help. */
  isUncaughtClientError: boolean
}

export function classifyJwtError(error: unknown): JwtErrorFlags {
  const { status, message = '' } = (error ?? {}) as { status?: number; message?: string }
  const isRefusal = typeof status === 'number' && status >= 400 && status < 500
  const says = (words: string) => isRefusal && message.includes(words)
  const hasExpired = says(ServiceMessage.expired)
  const isNotPermitted = !hasExpired && says(ServiceMessage.noPermission)
  const isTrustchainOutdated = !hasExpired && !isNotPermitted && says(ServiceMessage.outdated)
  return {
    hasExpired,
    canBeRefreshed: hasExpired && says(ServiceMessage.refreshable),
    isNotPermitted,
    isTrustchainOutdated,
    isUncaughtClientError: isRefusal && !hasExpired && !isNotPermitted && !isTrustchainOutdated,
  }
}

/** Runs the job with a valid JWT, and once more when the service no longer takes the first one. */
export async function runWithJwt<Result>(
  job: (jwt: JWT) => Promise<Result>,
  cached: JWT | undefined,
  authenticate: () => Promise<JWT>,
  refresh: (jwt: JWT) => Promise<JWT>,
  policy: JwtPolicy = 'cache',
): Promise<Result> {
  const renew = async (jwt: JWT): Promise<JWT> => {
    try {
      return await refresh(jwt)
    } catch (error) {
      log('trustchain', 'JWT refresh failed, reauthenticating', error)
      const { hasExpired, isUncaughtClientError } = failForGood(error)
      // Who was removed meanwhile learns of it at the login.
      if (hasExpired || isUncaughtClientError) return authenticate()
      throw error
    }
  }
  const first = async (): Promise<JWT> => {
    if (!cached || policy === 'no-cache') return authenticate()
    return policy === 'refresh' ? renew(cached) : cached
  }

  const jwt = await first()
  try {
    return await job(jwt)
  } catch (error) {
    const { hasExpired, canBeRefreshed, isUncaughtClientError } = failForGood(error)
    if (hasExpired) {
      log('trustchain', `JWT expired -> ${canBeRefreshed ? 'refreshing' : 'reauthenticating'}`)
      return job(canBeRefreshed ? await renew(jwt) : await authenticate())
    }
    if (!isUncaughtClientError) throw error
    log('trustchain', 'Uncaught client error -> reauthenticating')
    return job(await authenticate())
  }
}

/** No other JWT helps against these refusals. */
function failForGood(error: unknown): JwtErrorFlags {
  const flags = classifyJwtError(error)
  if (flags.isNotPermitted) throw new TrustchainNotAllowed()
  if (flags.isTrustchainOutdated) throw new TrustchainOutdated()
  return flags
}
