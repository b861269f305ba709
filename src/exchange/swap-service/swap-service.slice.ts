import { createApi, fakeBaseQuery } from '@reduxjs/toolkit/query/react'
import { toError } from '#core/errors/typed-error.ts'

type Failure = { message: string }
type Request = { providers: string[]; additionalCoinsFlag: boolean }

/** Seconds. What can be swapped changes rarely, and every screen with a swap button asks. */
const LIFETIME = 3600

/** What the wallet knows of swaps before the user begins one. */
export const swapServiceApi = createApi({
  reducerPath: 'swapServiceApi',
  baseQuery: fakeBaseQuery<Failure>(),
  keepUnusedDataFor: LIFETIME,
  endpoints: build => ({
    getSwapProviderIds: build.query<string[], void>({
      queryFn: () =>
        settle(async () => {
          const { fetchProviders } = await import('./providers.ts')
          return [...(await fetchProviders('swap')).keys()]
        }),
    }),
    getSwapCurrencyIds: build.query<string[], Request>({
      queryFn: request =>
        settle(async () => (await import('./currencies.ts')).fetchCurrencyAll(request)),
    }),
  }),
})

async function settle<Data>(
  job: () => Promise<Data>,
): Promise<{ data: Data } | { error: Failure }> {
  try {
    return { data: await job() }
  } catch (thrown) {
    return { error: { message: toError(thrown).message } }
  }
}
