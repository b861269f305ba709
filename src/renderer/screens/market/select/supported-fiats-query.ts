import { countervaluesApi } from '#core/countervalues/countervalues-api.ts'
import {
  countervaluesPaths,
  supportedListSchema,
} from '#core/countervalues/countervalues-protocol.ts'
import { setFiats, setFiatsReady } from '#core/countervalues/supported-fiats.ts'
import type { FiatCurrency } from '#core/currencies/currency.ts'
import { findFiatCurrency, isExcludedFiat } from '#core/currencies/fiat-currencies.ts'

/** The money in which the countervalues service gives prices. The settings read it from the store. */
const supportedFiatsApi = countervaluesApi.injectEndpoints({
  endpoints: build => ({
    getSupportedFiats: build.query<FiatCurrency[], void>({
      query: () => ({ url: countervaluesPaths.supportedFiats, schema: supportedListSchema }),
      transformResponse: toFiats,
      providesTags: ['SupportedFiats'],
      async onQueryStarted(_, { dispatch, queryFulfilled }) {
        try {
          dispatch(setFiats((await queryFulfilled).data))
        } catch {
          // The list that came with the wallet stays; the query itself holds the error.
        }
        dispatch(setFiatsReady())
      },
    }),
  }),
})

export const { getSupportedFiats } = supportedFiatsApi.endpoints
export const { useGetSupportedFiatsQuery } = supportedFiatsApi

function toFiats(tickers: string[]): FiatCurrency[] {
  const unique = new Set(tickers.map(ticker => ticker.toUpperCase()))
  return [...unique].flatMap(ticker =>
    isExcludedFiat(ticker) ? [] : (findFiatCurrency(ticker) ?? []),
  )
}
