import coerce from 'semver/functions/coerce.js'
import gte from 'semver/functions/gte.js'

/** Only major.minor.patch counts, so a release candidate passes for its release. */
export function isVersionAtLeast(version: string, minimum: string): boolean {
  const [actual, required] = [coerce(version), coerce(minimum)]
  return actual !== null && required !== null && gte(actual, required)
}
