import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import type { StoredPart } from '#renderer/shell/store/stored-part.ts'

declare module '#renderer/shell/store/renderer-state.ts' {
  interface RendererState {
    marketBanner: MarketBannerState
  }
}

export type MarketBannerState = { ranking: string }

const initialState: MarketBannerState = { ranking: 'trending' }

export const marketBanner = createSlice({
  name: 'marketBanner',
  initialState,
  reducers: {
    setMarketBannerRanking: (state, { payload }: PayloadAction<string>) => {
      state.ranking = payload
    },
    importMarketBannerState: (state, { payload }: PayloadAction<Partial<MarketBannerState>>) => {
      Object.assign(state, payload)
    },
  },
})
export const { setMarketBannerRanking, importMarketBannerState } = marketBanner.actions

export function marketBannerSelector({
  marketBanner = initialState,
}: Partial<RendererState>): MarketBannerState {
  return marketBanner
}

export function marketBannerRankingSelector(state: Partial<RendererState>): string {
  return marketBannerSelector(state).ranking
}

export const storedMarketBanner: StoredPart<Partial<MarketBannerState>> = {
  keyPath: 'marketBanner',
  select: marketBannerSelector,
  restore: ({ ranking }) =>
    typeof ranking === 'string' ? importMarketBannerState({ ranking }) : undefined,
}
