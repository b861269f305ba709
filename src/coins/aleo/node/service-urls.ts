import { serviceUrl } from '#core/network/service-address.ts'
import type { AleoCoinConfig } from '../config.ts'

const places = { node: 'v2', scanner: 'scanner', prover: 'prove' }

/** One address leads to the chain's node and to the services beside it, each for both networks. */
export const buildUrl = (
  { apiUrls, networkType }: Pick<AleoCoinConfig, 'apiUrls' | 'networkType'>,
  service: keyof typeof places,
  path: string,
): string => serviceUrl(apiUrls.node, `/${places[service]}/${networkType}${path}`)
