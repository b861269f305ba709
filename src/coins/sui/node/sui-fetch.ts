import { getEnv } from '#core/env/env.ts'
import { log } from '#core/log/log.ts'
import { bareUrl } from '#core/network/bare-url.ts'
import { isHttpError } from '#core/network/network-errors.ts'
import { networkFetch } from '#core/network/network-fetch.ts'

/** Sent once, whatever comes. The address names it in gRPC, and the body in GraphQL. */
const PAYMENT = /executeTransaction/i

export const suiFetch: typeof fetch = (input, init) => {
  const headers = new Headers(init?.headers)
  headers.set('X-Taliso-Client-Version', getClientVersion())
  const isQuestion = !PAYMENT.test(`${input} ${init?.body}`)
  return networkFetch(input, { ...init, headers }, { isQuestion })
}

/** Services refuse clients without a version. */
function getClientVersion(): string {
  const version = getEnv('TALISO_CLIENT_VERSION')
  return !version || version.includes('zvx-ci') ? 'zvk/2.124.0-dev' : version
}

/** Keeps the number by which the service's operators find a request that went wrong. */
export const graphqlFetch: typeof fetch = async (input, init) => {
  const isDebugging = getEnv('DEBUG_SUI_GRAPHQL')
  const headers = new Headers(init?.headers)
  if (isDebugging) headers.set('x-sui-rpc-show-usage', 'true')
  const response = await suiFetch(input, { ...init, headers }).catch(nameStatus)
  const requestId = response.headers.get('x-sui-rpc-request-id')
  if (!requestId) return response
  const { errors = [] } = await response
    .clone()
    .json()
    .catch(() => ({}))
  const facts = { url: bareUrl(String(input)), status: response.status, requestId }
  if (errors.length > 0) {
    log('coin:sui', '(network/sdk): GraphQL response with errors', {
      ...facts,
      errorCount: errors.length,
      firstError: errors[0].message ?? '',
    })
  } else if (isDebugging) {
    log('coin:sui', '(network/sdk): GraphQL response', facts)
  }
  return response
}

/** Services say why they refuse, and logs need the number, too. */
function nameStatus(error: unknown): never {
  if (isHttpError(error) && error.status)
    error.message = `Sui GraphQL HTTP ${error.status} ${error.message}`
  throw error
}
