import { deepLinkProtocols } from '#core/browser/allowed-url.ts'
import { log } from '#core/log/log.ts'

const allowedProtocols = [...deepLinkProtocols, 'https:']

/** Whether a dialog of the wallet may link to an address that an app chose. */
export function validateDialogLinkUrl(url: string, trustedHosts: readonly string[]): boolean {
  if (!URL.canParse(url)) {
    log('validateUrl', 'blocked malformed URL', { reason: 'invalid_url_format' })
    return false
  }
  const { protocol, hostname } = new URL(url)
  if (!allowedProtocols.includes(protocol)) {
    log('validateUrl', 'blocked URL with disallowed protocol', {
      reason: 'invalid_protocol',
      protocol,
    })
    return false
  }
  if (deepLinkProtocols.includes(protocol)) return true
  if (trustedHosts.some(host => hostname === host || hostname.endsWith(`.${host}`))) return true
  log('validateUrl', 'blocked URL with untrusted domain', { reason: 'untrusted_domain', hostname })
  return false
}
