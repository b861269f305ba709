import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { AssetCategory, type AssetsData, assetsDataApi } from './assets-data.ts'

/** Coins that keep the value of a currency such as the dollar. */
export type Stablecoin = {
  /** The same on all networks. */
  id: string
  name: string
  ticker: string
  /** Of the currencies that represent it on its networks. */
  currencyIds: string[]
}

type StablecoinsState = {
  /** As the service last told. Empty until it has. */
  list: Stablecoin[]
}

const initialState: StablecoinsState = { list: [] }

/** It outlives the page: without the list, somebody who holds only stablecoins would seem to hold none. */
export const stablecoins = createSlice({
  name: 'stablecoins',
  initialState,
  reducers: {
    importStablecoins: (_state, { payload }: PayloadAction<StablecoinsState>) => payload,
  },
  extraReducers: builder =>
    builder.addMatcher(
      assetsDataApi.endpoints.getCategory.matchFulfilled,
      (state, { payload, meta }) => {
        const list = listAssets(payload)
        const isAnswer = meta.arg.originalArgs.category === AssetCategory.Stablecoins
        // No answer at all is more likely than a world without them.
        return isAnswer && list.length > 0 ? { list } : state
      },
    ),
})

export const { importStablecoins } = stablecoins.actions

export const stablecoinsSelector = (state: { stablecoins: StablecoinsState }): StablecoinsState =>
  state.stablecoins

const listAssets = ({ cryptoAssets }: AssetsData): Stablecoin[] =>
  Object.values(cryptoAssets).map(({ id, name, ticker, assetsIds }) => ({
    id,
    name,
    ticker,
    currencyIds: Object.values(assetsIds),
  }))

/**
 * Finds which one a currency is. Some networks have a ticker of their own for it, and the list may lack a
 * network.
 */
export function indexStablecoins(stablecoins: readonly Stablecoin[]) {
  const byCurrency = new Map(stablecoins.flatMap(one => one.currencyIds.map(id => [id, one])))
  const byTicker = new Map(stablecoins.map(one => [one.ticker.toUpperCase(), one]))
  return ({ id, ticker }: CryptoOrTokenCurrency) =>
    byCurrency.get(id) ?? byTicker.get(ticker.toUpperCase())
}
