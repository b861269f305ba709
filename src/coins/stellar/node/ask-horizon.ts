import { z } from 'zod'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { network } from '#core/network/network.ts'
import { findOnService } from '#core/network/network-errors.ts'
import type { Params } from '#core/network/request-format.ts'
import { checkChain } from '#core/network/right-chain.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { NETWORK_NAME, type StellarConfig } from '../config.ts'

/** Horizon is the ledger's REST service. */
export async function askHorizon<Answer>(
  context: CoinApiContext,
  path: string,
  params?: Params,
): Promise<Answer> {
  const { explorer }: StellarConfig = await context.config()
  const ask = async <Found>(path: string, params?: Params) =>
    (await network<Found>({ url: serviceUrl(explorer.url, path), ...(params && { params }) })).data
  await checkChain({
    address: explorer.url,
    expected: NETWORK_NAME,
    askNode: async () => (await ask<{ network_passphrase?: string }>('/')).network_passphrase,
  })
  return ask(path, params)
}

const page = z.object({ _embedded: z.object({ records: z.array(z.unknown()) }) })

/** Empty for an address that the ledger has never heard of. */
export async function askForList(
  context: CoinApiContext,
  path: string,
  params: Params,
): Promise<unknown[]> {
  const answer = await findOnService(askHorizon(context, path, params))
  return answer === undefined ? [] : page.parse(answer)._embedded.records
}

/** `transaction` is an envelope in base64. */
export async function submitToHorizon(
  context: CoinApiContext,
  transaction: string,
): Promise<{ hash: string }> {
  const { explorer }: StellarConfig = await context.config()
  const { data } = await network<{ hash: string }>({
    method: 'POST',
    url: serviceUrl(explorer.url, '/transactions'),
    data: new URLSearchParams({ tx: transaction }),
    // Horizon waits for the next ledgers, and answers 504 after half a minute.
    timeout: 60_000,
  })
  return data
}
