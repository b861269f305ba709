import { type FlagValues, readFlagValues } from '#core/feature-flags/resolve-feature-flag.ts'

/** What cannot be used is left out, with a warning. Throws when nothing can be. */
export function readOverridesFile(value: unknown): { overrides: FlagValues; warnings: string[] } {
  if (typeof value !== 'object' || value === null || Array.isArray(value))
    throw new Error('Invalid overrides file: expected a JSON object')
  const warnings: string[] = []
  const overrides = readFlagValues(value as Record<string, unknown>, (id, reason) =>
    warnings.push(
      reason === 'unknown'
        ? `Ignored unknown feature flag "${id}"`
        : `Ignored invalid value for "${id}"`,
    ),
  )
  return { overrides, warnings }
}
