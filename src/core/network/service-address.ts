import { defineError } from '#core/errors/typed-error.ts'

export const ServiceNotConfigured = defineError('ServiceNotConfigured')

/** Without a configured address, a request would go to the wallet's own page. */
export function serviceUrl(address: string, path: string): string {
  if (!address) throw new ServiceNotConfigured(`no address is configured for ${path}`)
  return path.startsWith('/') ? address.replace(/\/+$/, '') + path : address + path
}
