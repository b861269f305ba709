import { featureDefinitions } from './feature-definitions.ts'
import type { FeatureFlagValue, FeatureId, FeatureParams } from './feature-flag.ts'

export const featureIds = Object.keys(featureDefinitions) as FeatureId[]

export const defaultFeatureFlags = Object.fromEntries(
  featureIds.map(id => [id, featureDefinitions[id].default]),
) as { [Id in FeatureId]: FeatureFlagValue<FeatureParams<Id>> }

/** The name of a flag in the remote configuration: zvkMemoTag is feature_zvk_memo_tag. */
export function remoteFeatureKey(id: FeatureId): string {
  return `feature_${id.replace(/[A-Z]/g, letter => `_${letter.toLowerCase()}`)}`
}
