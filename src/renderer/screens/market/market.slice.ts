import { createAction, createReducer, createSelector } from '@reduxjs/toolkit'
import { type MarketRange, MarketSortOrder } from '#core/market/market-api.ts'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import type { StoredPart } from '#renderer/shell/store/stored-part.ts'

declare module '#renderer/shell/store/renderer-state.ts' {
  interface RendererState {
    market: MarketState
  }
}

export type MarketParams = {
  range: MarketRange
  limit: number
  /** Ids of the currencies to list; empty for all. */
  starred: string[]
  order: MarketSortOrder
  search: string
  kovaCompatible: boolean
  counterCurrency: string
  filter?: string
}

export type MarketState = {
  marketParams: MarketParams
  currentPage: number
  hideTransactionsOnChart: boolean
  category: string
}

const initialState: MarketState = {
  marketParams: {
    range: '24h',
    limit: 50,
    starred: [],
    order: MarketSortOrder.MarketCapDesc,
    search: '',
    kovaCompatible: false,
    counterCurrency: 'USD',
  },
  currentPage: 1,
  hideTransactionsOnChart: false,
  category: 'all',
}

/** With another of these, the list is another one and starts on its first page. */
const listParams: (keyof MarketParams)[] = [
  'order',
  'search',
  'range',
  'starred',
  'kovaCompatible',
  'filter',
]

export const setMarketOptions = createAction<Partial<MarketParams>>('MARKET_SET_VALUES')
export const setMarketCurrentPage = createAction<number>('MARKET_SET_CURRENT_PAGE')
export const setHideTransactionsOnChart = createAction<boolean>(
  'MARKET_SET_HIDE_TRANSACTIONS_ON_CHART',
)
export const setMarketCategory = createAction<string>('MARKET_SET_CATEGORY')
export const importMarketState = createAction<
  Partial<Omit<MarketState, 'marketParams'>> & Pick<MarketState, 'marketParams'>
>('MARKET_IMPORT_STATE')

export const market = {
  reducerPath: 'market',
  reducer: createReducer(initialState, builder =>
    builder
      .addCase(setMarketOptions, (state, { payload }) => {
        Object.assign(state.marketParams, payload)
        if (listParams.some(param => param in payload)) state.currentPage = 1
      })
      // Who counts in another money from now on sees the market in it too.
      .addCase(updateSettings, (state, { payload: { counterValue } }) => {
        if (counterValue) state.marketParams.counterCurrency = counterValue
      })
      .addCase(setMarketCurrentPage, (state, { payload }) => {
        state.currentPage = payload
      })
      .addCase(setHideTransactionsOnChart, (state, { payload }) => {
        state.hideTransactionsOnChart = payload
      })
      .addCase(setMarketCategory, (state, { payload }) => {
        if (state.category === payload) return
        state.category = payload
        state.currentPage = 1
        state.marketParams.order = MarketSortOrder.MarketCapDesc
      })
      .addCase(importMarketState, (state, { payload }) => {
        const { range, counterCurrency, order } = payload.marketParams
        Object.assign(state.marketParams, { range, counterCurrency, order })
        state.hideTransactionsOnChart =
          payload.hideTransactionsOnChart ?? state.hideTransactionsOnChart
        state.category = payload.category ?? state.category
      }),
  ),
} as const

export function marketSelector(state: RendererState): MarketState {
  return state.market
}

export function marketParamsSelector(state: RendererState): MarketParams {
  return state.market.marketParams
}

export function marketCurrentPageSelector(state: RendererState): number {
  return state.market.currentPage
}

export function hideTransactionsOnChartSelector(state: RendererState): boolean {
  return state.market.hideTransactionsOnChart
}

export function marketCategorySelector(state: RendererState): string {
  return state.market.category
}

export const storedMarket: StoredPart<MarketState> = {
  keyPath: 'market',
  // Each start begins without a search, and what people search for is nobody's business.
  select: createSelector([marketSelector], state => ({
    ...state,
    marketParams: { ...state.marketParams, search: undefined },
  })),
  restore: stored => (stored.marketParams ? importMarketState(stored) : undefined),
}
