import type { DomainCheckReport, IpcEvents } from '#bridge-scripts/ipc-channels.ts'
import { webViewScript } from '#bridge-scripts/web-view-scripts.ts'
import { getReportedOrigin, isWebAddress, webviewGuard } from '#core/browser/web-view-guard.ts'
import { defineError } from '#core/errors/typed-error.ts'
import { WALLET_ORIGIN } from '#desktop/wallet-origin.ts'
import type { WebView, WebViewHost, WebViewRules } from '#desktop/web-view.ts'

const UnknownWebView = defineError<{ webViewId: string }>('UnknownWebView')

type Send = <Channel extends keyof IpcEvents>(channel: Channel, value: IpcEvents[Channel]) => void

export type WebViewRelay = { host: WebViewHost; get(webViewId: string): WebView }

/**
 * Guards embedded apps and tells the wallet's page of them. The page describes a web view by attributes:
 * `data-bridge` is "plain" or "dapp", and `data-arguments` holds the allowed origins and the report
 * context as query text.
 */
export function createWebViewRelay(send: Send): WebViewRelay {
  const views = new Map<string, WebView>()

  const host = (view: WebView): WebViewRules => {
    const kind = view.attributes['data-bridge'] === 'dapp' ? 'dapp' : 'plain'
    const { allowedOrigins, report } = parseArguments(view.attributes['data-arguments'])
    views.set(view.id, view)

    return {
      preload: webViewScript(kind, WALLET_ORIGIN),
      mayLoad(url, frame) {
        const origin = getReportedOrigin(url)
        if (origin === WALLET_ORIGIN) return false
        if (frame === 'sub' || !allowedOrigins) return isWebAddress(url)
        if (webviewGuard(url, allowedOrigins)) return true
        send('webview:domain-check-violation', { ...report, origin })
        return false
      },
      changed: event => send('webview:event', { webViewId: view.id, event }),
      closed() {
        if (views.get(view.id) === view) views.delete(view.id)
      },
    }
  }

  return {
    host,
    get(webViewId) {
      const view = views.get(webViewId)
      if (!view) throw new UnknownWebView(undefined, { webViewId })
      return view
    },
  }
}

type WebViewArguments = { allowedOrigins?: string[]; report: DomainCheckReport }

/** Without a list, or with "unrestricted", an app may go anywhere on the web. */
function parseArguments(text = ''): WebViewArguments {
  const query = new URLSearchParams(text)
  const origins = query.get('talisoKovaAllowedOrigins') ?? 'unrestricted'
  return {
    allowedOrigins: origins === 'unrestricted' ? undefined : JSON.parse(origins),
    report: {
      ...JSON.parse(query.get('talisoKovaDomainCheckReport') ?? '{}'),
      platform: 'desktop',
      frameType: 'main_frame',
      kind: 'navigation',
      outcome: 'blocked',
    },
  }
}
