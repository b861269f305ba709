import semver from 'semver'

/** Only major.minor.patch counts, so a release candidate passes for its release. */
export function isVersionAtLeast(version: string, minimum: string): boolean {
  const [actual, required] = [semver.coerce(version), semver.coerce(minimum)]
  return actual !== null && required !== null && semver.gte(actual, required)
}
