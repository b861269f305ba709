import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import { withSafeKeys } from '#core/config/merge-config.ts'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'

declare module '#renderer/shell/store/renderer-state.ts' {
  interface RendererState {
    coinConfigOverrides: { overrides: Overrides }
  }
}

/** Values by configuration key, in place of the remote ones. */
type Overrides = Record<string, unknown>

export const coinConfigOverrides = createSlice({
  name: 'coinConfigOverrides',
  initialState: { overrides: {} as Overrides },
  reducers: {
    /** No value takes the override away. */
    setCoinConfigOverride: (
      state,
      { payload: { key, value } }: PayloadAction<{ key: string; value?: unknown }>,
    ) => {
      state.overrides = keepUsable({ ...state.overrides, [key]: value })
    },
    setAllCoinConfigOverrides: (state, { payload }: PayloadAction<Overrides>) => {
      state.overrides = keepUsable(payload)
    },
  },
})
export const { setCoinConfigOverride, setAllCoinConfigOverrides } = coinConfigOverrides.actions

/** For a set that comes from outside; null when it is none. */
export function parseCoinConfigOverrides(value: unknown): Overrides | null {
  return isPlainObject(value) ? keepUsable(value) : null
}

function keepUsable(overrides: Overrides): Overrides {
  const present = Object.entries(overrides).filter(([, value]) => value !== undefined)
  return withSafeKeys(Object.fromEntries(present))
}

function isPlainObject(value: unknown): value is Overrides {
  if (typeof value !== 'object' || value === null) return false
  const prototype = Object.getPrototypeOf(value)
  return prototype === Object.prototype || prototype === null
}

export function coinConfigOverridesSelector({ coinConfigOverrides }: RendererState): Overrides {
  return coinConfigOverrides.overrides
}

export function hasCoinConfigOverridesSelector(state: RendererState): boolean {
  return Object.keys(coinConfigOverridesSelector(state)).length > 0
}
