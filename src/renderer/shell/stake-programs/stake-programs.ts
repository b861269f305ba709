import satisfies from 'semver/functions/satisfies.js'
import minVersion from 'semver/ranges/min-version.js'
import validRange from 'semver/ranges/valid.js'
import type { FeatureFlag, FeatureParams } from '#core/feature-flags/feature-flag.ts'

type Params = FeatureParams<'stakePrograms'>

export type StakePrograms = {
  enabled: boolean
  params: {
    /** Currencies that the wallet stakes itself. */
    list: string[]
    /** Currencies that an embedded app stakes. */
    redirects: NonNullable<Params['redirects']>
  }
}

/** What the flag offers to this version of the wallet. */
export function resolveStakeProgramsForVersion(
  { enabled, params = {} }: FeatureFlag<Params>,
  appVersion: string,
): StakePrograms {
  const { list = [], redirects = {}, versions = [] } = params
  const forVersion = versions
    .toSorted((a, b) => compareRanges(a.desktop_version, b.desktop_version))
    .find(({ desktop_version: range }) => {
      return range && satisfies(appVersion, range, { includePrerelease: true })
    })
  return { enabled, params: { list, redirects: { ...redirects, ...forVersion?.redirects } } }
}

/** By the lowest version that each admits. */
function compareRanges(a = '0.0.0', b = '0.0.0'): number {
  if (!validRange(a) || !validRange(b)) return 0
  const [lowest, other] = [minVersion(a), minVersion(b)]
  return lowest && other ? lowest.compare(other) : 0
}
