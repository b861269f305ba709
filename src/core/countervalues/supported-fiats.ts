import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import type { FiatCurrency } from '#core/currencies/currency.ts'
import { isExcludedFiat, listFiatCurrencies } from '#core/currencies/fiat-currencies.ts'

export type SupportedFiatsState = {
  /** Nothing as long as the service has named none: `listUsualFiats` then counts. */
  fiats: FiatCurrency[] | null
  /** True once the service was asked, whatever it answered. */
  fiatsReady: boolean
}

export const supportedFiats = createSlice({
  name: 'supportedFiats',
  initialState: { fiats: null, fiatsReady: false } as SupportedFiatsState,
  reducers: {
    setFiats(state, { payload }: PayloadAction<FiatCurrency[]>) {
      if (payload.length) state.fiats = payload
    },
    setFiatsReady(state) {
      state.fiatsReady = true
    },
  },
})

/** All that this system can write: describing them takes too long for the start. */
export const listUsualFiats = () =>
  listFiatCurrencies().filter(({ ticker }) => !isExcludedFiat(ticker))

export const { setFiats, setFiatsReady } = supportedFiats.actions
