import satisfies from 'semver/functions/satisfies.js'
import { getEnv } from '#core/env/env.ts'
import { defineError } from '#core/errors/typed-error.ts'
import { getOsRelease, getOsType } from './system-facts.ts'

/** By the type that the system gives itself. Others have no lowest version. */
const minimumReleases: Record<string, string> = { Windows_NT: '>= 8.1', Darwin: '>= 18' }

export type OsSupport = { supported: boolean; type: string; release: string; criteria?: string }

export const OperatingSystemOutdated =
  defineError<Omit<OsSupport, 'supported'>>('OperatingSystemOutdated')

export function getOsSupport(): OsSupport {
  const { type, release } = readSystem()
  const criteria = minimumReleases[type]
  return !criteria || satisfies(release, criteria)
    ? { supported: true, type, release }
    : { supported: false, type, release, criteria }
}

export function assertOsSupported(): void {
  const { supported, ...system } = getOsSupport()
  if (supported) return
  throw new OperatingSystemOutdated('Your Operating System version is not supported', system)
}

function readSystem(): { type: string; release: string } {
  const mock = getEnv('MOCK_OS_VERSION')
  if (!mock) return { type: getOsType(), release: getOsRelease() }
  const [type, release, ...rest] = mock.split('@')
  if (type === undefined || release === undefined || rest.length > 0) {
    throw new Error("MOCK_OS_VERSION format should be 'os@version'")
  }
  return { type, release }
}
