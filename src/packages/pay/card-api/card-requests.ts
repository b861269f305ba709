import { getEnv } from '#core/env/env.ts'
import { network } from '#core/network/network.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'
import { type CardTokens, grantedTokensSchema } from './card-protocol.ts'

/** Milliseconds. Changes have no time limit by default, and one that hangs would hold up all others. */
export const CHANGE_TIMEOUT = 30_000

export function cardHeaders(accessToken?: string): Record<string, string | undefined> {
  const clientKey = getEnv('CARD_BAANX_CLIENT_KEY')
  return {
    'Content-Type': 'application/json',
    'x-client-key': clientKey || undefined,
    'x-us-env': clientKey === getEnv('CARD_BAANX_US_APP_ID') ? 'true' : undefined,
    authorization: accessToken && `Bearer ${accessToken}`,
  }
}

/** For the code of a sign-in, or for a refresh token. */
export async function requestTokens(grant: Record<string, string>): Promise<CardTokens> {
  tryPausedServices()
  const { data } = await network({
    method: 'POST',
    url: serviceUrl(getEnv('CARD_BAANX_API_URL'), '/v1/auth/oauth/token'),
    headers: { ...cardHeaders(), 'Content-Type': undefined }, // the form brings its own
    data: new URLSearchParams({ client_id: getEnv('CARD_BAANX_CLIENT_KEY'), ...grant }),
    timeout: CHANGE_TIMEOUT,
  })
  return grantedTokensSchema.parse(data)
}

/** Tells the issuer that the user has signed out. */
export async function logoutCardSession({ accessToken }: CardTokens): Promise<void> {
  tryPausedServices()
  await network({
    method: 'POST',
    url: serviceUrl(getEnv('CARD_BAANX_API_URL'), '/v1/auth/logout'),
    headers: cardHeaders(accessToken),
    timeout: CHANGE_TIMEOUT,
  })
}
