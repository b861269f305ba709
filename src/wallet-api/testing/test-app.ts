import { JSONRPCClient } from 'json-rpc-2.0'
import type { Account } from '#core/model/account.ts'
import { connectEmbeddedApp, type EmbeddedAppOptions } from '../connect-embedded-app.ts'
import type { AppStorage } from '../handlers/storage-handlers.ts'
import type { AppStores } from '../manifests/app-stores.ts'
import type { KovaAppManifest } from '../types/kova-app-manifest.ts'
import { testManifest } from './test-manifest.ts'

let stores: AppStores = {}
/** All apps of a test share it. */
const storage: AppStorage = {
  getStores: () => stores,
  keepStores(changed) {
    stores = { ...stores, ...changed }
  },
}

type Options = Partial<Omit<EmbeddedAppOptions, 'manifest'>> & {
  accounts?: Account[]
  manifest?: Partial<KovaAppManifest>
}

/** An app in a frame of a page without a browser, which speaks through a client of its own. */
export function openTestApp({ accounts = [], manifest, ...options }: Options = {}) {
  const frame = document.body.appendChild(document.createElement('iframe'))
  const page = frame.contentWindow as Window
  const connection = connectEmbeddedApp(frame, {
    manifest: { ...testManifest, ...manifest },
    getAccounts: () => accounts,
    rememberChosen() {},
    getWalletState: () => ({ accountNames: {} }),
    dispatch: () => {
      throw new Error('no store here')
    },
    storage,
    uiHooks: {},
    silenced() {},
    ...options,
  })
  const say = (data: unknown, origin = 'https://app.test') =>
    window.dispatchEvent(new MessageEvent('message', { source: page, origin, data }))
  const client = new JSONRPCClient(async request => void say(JSON.stringify(request)))
  /** What the wallet says, with the origin that alone may read it. */
  const heard: { origin: unknown; text: string }[] = []
  page.postMessage = (text: string, origin: unknown) => {
    heard.push({ origin, text })
    client.receive(JSON.parse(text))
  }
  return {
    connection,
    frame,
    say,
    heard,
    ask: (method: string, params?: object) => client.request(method, params),
    startPage: (origin?: string) => say('{"jsonrpc":"2.0","method":"page.started"}', origin),
  }
}
