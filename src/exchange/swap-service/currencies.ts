import { z } from 'zod'
import { getEnv } from '#core/env/env.ts'
import { network } from '#core/network/network.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { commonSwapHeaders } from './swap-client.ts'

const TIMEOUT = 10_000

type CurrenciesRequest = {
  baseUrl?: string
  providers: string[]
  /** Asks for the latest batch of coins too. */
  additionalCoinsFlag?: boolean
}

const groupsSchema = z.object({
  currencyGroups: z.array(z.object({ supportedCurrencies: z.array(z.string()) })),
})
type CurrencyGroups = z.infer<typeof groupsSchema>

const mockGroups: CurrencyGroups = {
  currencyGroups: [
    { supportedCurrencies: ['bitcoin', 'ethereum', 'ripple'] },
    { supportedCurrencies: ['ethereum/erc20/usd_tether__erc20_', 'ethereum/erc20/usd__coin'] },
  ],
}

const isMocked = () => getEnv('MOCK') !== '' || getEnv('PLAYWRIGHT_RUN')

/** Ids of the currencies that can be given for another one, or for any. */
export async function fetchCurrencyFrom({
  currencyTo,
  ...request
}: CurrenciesRequest & { currencyTo?: string }): Promise<string[]> {
  try {
    if (isMocked()) return flattenCurrencyGroups(mockGroups)
    return flattenCurrencyGroups(await read('/currencies/from', request, { currencyTo }))
  } catch (cause) {
    throw new Error('Something went wrong in fetchCurrencyFrom call', { cause })
  }
}

/** Ids of the currencies that can be swapped at all. */
export async function fetchCurrencyAll(request: CurrenciesRequest): Promise<string[]> {
  if (isMocked()) return flattenCurrencyGroups(mockGroups)
  return flattenCurrencyGroups(await read('/currencies/all', request))
}

async function read(
  path: string,
  { baseUrl = getEnv('SWAP_API_BASE'), providers, additionalCoinsFlag = false }: CurrenciesRequest,
  { currencyTo }: { currencyTo?: string | undefined } = {},
): Promise<CurrencyGroups> {
  const { data } = await network({
    url: serviceUrl(baseUrl, path),
    params: {
      'providers-whitelist': providers.join(','),
      'additional-coins-flag': String(additionalCoinsFlag),
      'currency-to': currencyTo,
    },
    headers: commonSwapHeaders(),
    timeout: TIMEOUT,
  })
  return groupsSchema.parse(data)
}

const flattenCurrencyGroups = ({ currencyGroups }: CurrencyGroups): string[] => [
  ...new Set(currencyGroups.flatMap(({ supportedCurrencies }) => supportedCurrencies)),
]
