import { isPrivateAddress } from '#packages/pay/card-api/card-protocol.ts'

/**
 * The address of one of the issuer's pages. It must not lead anywhere else, whatever the path says.
 * The services of the sandbox are on this machine, and have no certificate.
 */
export function buildHostedUrl(baseUrl: string | undefined, path: string): string {
  if (!baseUrl) throw new Error('buildHostedUrl: no base URL to address the page on')
  const base = new URL(baseUrl)
  if (!isPrivateAddress(base))
    throw new Error(`buildHostedUrl: baseUrl must be https, got "${base.protocol}"`)
  const page = new URL(path, base)
  if (page.origin !== base.origin)
    throw new Error(`buildHostedUrl: the path must stay on ${base.origin}, got "${page.origin}"`)
  return page.href
}
