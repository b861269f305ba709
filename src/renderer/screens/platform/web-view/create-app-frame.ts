import { APP_VERSION } from '#core/env/app-version.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import { formatAllowedOriginsParam, formatDomainCheckReportParam } from './web-view-arguments.ts'

/** The frame as the shell expects it. It loads once it is in the page. */
export function createAppFrame(
  { id: manifestId, name, domains, dapp }: KovaAppManifest,
  { id, url, staysOnDomains }: { id: string; url: string; staysOnDomains: boolean },
): HTMLIFrameElement {
  const frame = document.createElement('iframe')
  frame.dataset.webView = id
  frame.dataset.app = manifestId
  frame.dataset.bridge = dapp ? 'dapp' : 'plain'
  frame.dataset.arguments = [
    formatAllowedOriginsParam(staysOnDomains ? domains : 'unrestricted'),
    formatDomainCheckReportParam({ manifestId, appVersion: APP_VERSION }),
  ].join('&')
  frame.setAttribute('sandbox', 'allow-scripts allow-same-origin allow-forms')
  frame.title = name
  frame.src = url
  frame.className = 'size-full border-0'
  return frame
}
