import satisfies from 'semver/functions/satisfies.js'
import { featureDefinitions } from './feature-definitions.ts'
import type { FeatureFlag, FeatureFlagValue, FeatureId } from './feature-flag.ts'

export type FlagValues = Partial<Record<FeatureId, FeatureFlagValue>>

export type FlagSources = {
  /** What a developer set in the app. */
  overrides: FlagValues
  /** What the process was started with. */
  environment: FlagValues
  /** What the remote configuration says. */
  remote: FlagValues
  appVersion: string
  language: string
}

/** The first layer that has the flag decides: override, environment, remote, built-in. */
export function resolveFeatureFlag(id: FeatureId, sources: FlagSources): FeatureFlag {
  const override = sources.overrides[id]
  if (override) {
    return { ...forVersion(withoutMarkers(override), sources.appVersion), overridesRemote: true }
  }
  const environment = sources.environment[id]
  if (environment) {
    return { ...withoutMarkers(environment), overridesRemote: true, overriddenByEnv: true }
  }
  const remote = sources.remote[id]
  if (remote) {
    return forVersion(forLanguage(withoutMarkers(remote), sources.language), sources.appVersion)
  }
  return featureDefinitions[id].default
}

/** Takes the known and well-formed flags out of values from outside. */
export function readFlagValues(
  values: Record<string, unknown>,
  onRefused?: (id: string, reason: 'unknown' | 'invalid') => void,
): FlagValues {
  const accepted: FlagValues = {}
  for (const [id, value] of Object.entries(values)) {
    if (!isFeatureId(id)) {
      onRefused?.(id, 'unknown')
      continue
    }
    const parsed = featureDefinitions[id].schema.safeParse(value)
    if (parsed.success) accepted[id] = parsed.data
    else onRefused?.(id, 'invalid')
  }
  return accepted
}

export function isFeatureId(id: string): id is FeatureId {
  return Object.hasOwn(featureDefinitions, id)
}

function forVersion(flag: FeatureFlag, appVersion: string): FeatureFlag {
  const range = flag.desktop_version
  if (!flag.enabled || !range) return flag
  if (satisfies(appVersion, range, { includePrerelease: true })) return flag
  return { ...flag, enabled: false, enabledOverriddenForCurrentVersion: true }
}

function forLanguage(flag: FeatureFlag, language: string): FeatureFlag {
  const { enabled, languages_whitelisted: allowed, languages_blacklisted: denied } = flag
  if (!enabled) return flag
  if ((!allowed || allowed.includes(language)) && !denied?.includes(language)) return flag
  return { ...flag, enabled: false, enabledOverriddenForCurrentLanguage: true }
}

/** Developer tools store resolved flags; the markers in them tell of an earlier resolution. */
function withoutMarkers(flag: FeatureFlag): FeatureFlagValue {
  const {
    overridesRemote: _overridesRemote,
    overriddenByEnv: _overriddenByEnv,
    enabledOverriddenForCurrentLanguage: _forLanguage,
    enabledOverriddenForCurrentVersion: _forVersion,
    ...value
  } = flag
  return value
}
