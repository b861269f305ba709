import { installEthereumProvider } from './ethereum-provider.ts'
import type { WebViewDirection } from './ipc-channels.ts'

type Ipc = { invoke(channel: string, ...args: unknown[]): Promise<unknown> }
export type WebViewBridgeKind = 'plain' | 'dapp'

/** What each kind of embedded app sends its messages as. */
export const webViewDirections = {
  plain: 'webviewToParent',
  dapp: 'dappToParent',
} as const satisfies Record<WebViewBridgeKind, WebViewDirection>

/** The texts that run in embedded apps before their own code: for wallet API apps and for dapps. */
export const webviewBridgeScripts: Record<WebViewBridgeKind, string> = {
  plain: `(${exposeBridge})(desktopIpc, '${webViewDirections.plain}')`,
  dapp: `(${connectDapp})((${exposeBridge})(desktopIpc, '${webViewDirections.dapp}'), ${installEthereumProvider})`,
}

/** Travels as text, like the next one: it may use nothing from outside itself. */
function exposeBridge(ipc: Ipc, direction: WebViewDirection): (message: string) => void {
  const postMessage = (message: string) => {
    ipc.invoke('webview-bridge:message', direction, message)
  }
  Object.defineProperty(window, 'WalletWebviewBridge', { value: Object.freeze({ postMessage }) })
  return postMessage
}

function connectDapp(
  post: (message: string) => void,
  installProvider: typeof installEthereumProvider,
): void {
  const pageLoaded = installProvider(post)
  if (document.readyState === 'complete') pageLoaded()
  else window.addEventListener('load', pageLoaded, { once: true })
}
