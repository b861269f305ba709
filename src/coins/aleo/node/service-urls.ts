import { serviceUrl } from '#core/network/service-address.ts'
import { getAleoConfig } from '../config.ts'

const places = { node: 'v2', scanner: 'scanner', prover: 'prove' }

/** One address leads to the chain's node and to the services beside it, each for both networks. */
export function buildUrl(currencyId: string, service: keyof typeof places, path: string): string {
  const { apiUrls, networkType } = getAleoConfig(currencyId)
  return serviceUrl(apiUrls.node, `/${places[service]}/${networkType}${path}`)
}
