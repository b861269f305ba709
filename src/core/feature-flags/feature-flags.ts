import { createSlice, type PayloadAction } from '@reduxjs/toolkit'
import { APP_VERSION } from '#core/env/app-version.ts'
import { defaultFeatureFlags, featureIds } from './default-feature-flags.ts'
import type { FeatureFlag, FeatureFlagValue, FeatureId, FeatureParams } from './feature-flag.ts'
import {
  type FlagSources,
  type FlagValues,
  isFeatureId,
  resolveFeatureFlag,
} from './resolve-feature-flag.ts'

export type ResolvedFeatureFlags = { [Id in FeatureId]: FeatureFlag<FeatureParams<Id>> }
export type FeatureFlagsState = FlagSources & { resolved: ResolvedFeatureFlags }
export type FeatureFlagsRootState = { featureFlags: FeatureFlagsState }

const initialState: FeatureFlagsState = {
  overrides: {},
  environment: {},
  remote: {},
  appVersion: APP_VERSION,
  language: 'en',
  resolved: defaultFeatureFlags,
}

export const featureFlags = createSlice({
  name: 'featureFlags',
  initialState,
  reducers: {
    /** No value takes the override away. */
    setOverride(
      state,
      { payload }: PayloadAction<{ key: FeatureId; value?: FeatureFlagValue | undefined }>,
    ) {
      const { [payload.key]: _previous, ...others } = state.overrides
      const overrides = payload.value ? { ...others, [payload.key]: payload.value } : others
      const resolved = resolveFeatureFlag(payload.key, { ...state, overrides })
      return { ...state, overrides, resolved: { ...state.resolved, [payload.key]: resolved } }
    },
    setAllOverrides(state, { payload }: PayloadAction<FlagValues>) {
      return resolveAll({ ...state, overrides: payload })
    },
    /** What else decides: remote values, environment and language. */
    setFlagSources(
      state,
      { payload }: PayloadAction<Partial<Omit<FlagSources, 'overrides' | 'appVersion'>>>,
    ) {
      return resolveAll({ ...state, ...payload })
    },
  },
})

export const { setOverride, setAllOverrides, setFlagSources } = featureFlags.actions

export function selectFeatureFlag<Id extends FeatureId>(
  state: FeatureFlagsRootState,
  id: Id,
): FeatureFlag<FeatureParams<Id>> {
  return state.featureFlags.resolved[id]
}

/** For ids that come from outside; throws when there is no such flag. */
export function getFeature(state: FeatureFlagsRootState, id: string): FeatureFlag {
  if (!isFeatureId(id)) throw new Error(`unknown feature flag: ${id}`)
  return selectFeatureFlag(state, id)
}

function resolveAll(state: FeatureFlagsState): FeatureFlagsState {
  const resolved = featureIds.map(id => [id, resolveFeatureFlag(id, state)])
  return { ...state, resolved: Object.fromEntries(resolved) }
}
