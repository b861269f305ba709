import { isVersionAtLeast } from '#device/kit/app-version-check.ts'

/** Older apps only take the wallet's word for the amounts that segwit inputs spend. */
export function supportsSegwitTrustedInput({
  name,
  version,
}: {
  name: string
  version: string
}): boolean {
  if (name === 'Decred') return false
  return name === 'Exchange' || isVersionAtLeast(version, '1.4.0')
}
