import { getEnv } from '#core/env/env.ts'
import { type NetworkRequest, network } from '#core/network/network.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import type { EvmCurrencyConfig } from '../config.ts'

/** A request to the maker's explorer, which knows each chain by a name of its own. */
export async function askExplorer<Answer>(
  config: EvmCurrencyConfig,
  explorerId: string,
  path: string,
  request: Omit<NetworkRequest, 'url'> = {},
): Promise<Answer> {
  const base = (config.talisoExplorerUri ?? getEnv('EXPLORER')).replace(/\/$/, '')
  const url = serviceUrl(base, `/blockchain/v4/${explorerId}/${path}`)
  return (await network<Answer>({ ...request, url, exactNumbers: true })).data
}
