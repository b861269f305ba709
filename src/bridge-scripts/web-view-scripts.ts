import { installEthereumProvider } from './ethereum-provider.ts'

export type WebViewBridgeKind = 'plain' | 'dapp'

/**
 * The text that runs in an embedded app before its own code: for wallet API apps ("plain") and for
 * dapps. What they post reaches the wallet's page as a window message, and its answers come the same way.
 */
export function webViewScript(kind: WebViewBridgeKind, walletOrigin: string): string {
  const bridge = `(${exposeBridge})('${walletOrigin}')`
  return kind === 'dapp' ? `(${connectDapp})(${bridge}, ${installEthereumProvider})` : bridge
}

/** Travels as text, like the next one: it may use nothing from outside itself. */
function exposeBridge(walletOrigin: string): (message: string) => void {
  const postMessage = (message: string) => window.parent.postMessage(message, walletOrigin)
  Object.defineProperty(window, 'WalletWebviewBridge', { value: Object.freeze({ postMessage }) })
  // The wallet forgets what the page before this one had asked: both count their requests from one.
  postMessage('{"jsonrpc":"2.0","method":"page.started"}')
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
