import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import type { FiatCurrency } from '#core/currencies/currency.ts'
import { isExcludedFiat, listFiatCurrencies } from '#core/currencies/fiat-currencies.ts'

export type SupportedFiatsState = {
  fiats: FiatCurrency[]
  /** True once the service was asked, whatever it answered. */
  fiatsReady: boolean
}

export const supportedFiats = createSlice({
  name: 'supportedFiats',
  initialState: (): SupportedFiatsState => ({
    fiats: listFiatCurrencies().filter(({ ticker }) => !isExcludedFiat(ticker)),
    fiatsReady: false,
  }),
  reducers: {
    setFiats(state, { payload }: PayloadAction<FiatCurrency[]>) {
      if (payload.length) state.fiats = payload
    },
    setFiatsReady(state) {
      state.fiatsReady = true
    },
  },
})

export const { setFiats, setFiatsReady } = supportedFiats.actions
