import { createDappHandlers } from './dapp-provider/dapp-handlers.ts'
import { createDappSession, type DappOptions } from './dapp-provider/dapp-session.ts'
import { createAccountHandlers } from './handlers/account-handlers.ts'
import type { AppHost } from './handlers/app-host.ts'
import { createBitcoinHandlers } from './handlers/bitcoin-handlers.ts'
import { createExchangeHandlers } from './handlers/exchange-handlers.ts'
import { type AppStorage, createStorageHandlers } from './handlers/storage-handlers.ts'
import { walletApiTracker } from './handlers/tracker.ts'
import { isOfToday, mayRunAs } from './manifests/app-url.ts'
import { createPlatformHandlers } from './platform-v1/platform-handlers.ts'
import { AppPage, type AppUser } from './server/app-page.ts'
import { isUserBusy } from './server/is-user-busy.ts'
import { defaultRequestHandlers } from './server/method-table.ts'
import { type WalletApiRequestHandlers, WalletApiServer } from './server/wallet-api-server.ts'
import { createCurrencyHandlers } from './signing/currency-handlers.ts'
import { createDeviceHandlers } from './signing/device-handlers.ts'
import { createTransactionHandlers } from './signing/transaction-handlers.ts'
import { AppFrameTransport } from './transports/app-frame-transport.ts'

export type EmbeddedAppOptions = Omit<AppHost, 'getPage' | 'tracking'> & {
  storage: AppStorage
  customHandlers?: WalletApiRequestHandlers
  /** Of an app whose manifest makes it the page of an EVM chain. */
  dapp?: DappOptions | undefined
  /** The app sent too much, and its frame was removed. */
  silenced(): void
  /** Whether the user opened the app themselves, or has clicked in it since. */
  isWanted?(): Promise<boolean>
}

export type EmbeddedAppConnection = {
  setCustomHandlers(handlers: WalletApiRequestHandlers): void
  /** The user has chosen another account for a dapp. */
  selectAccount(accountId: string | undefined): void
  /** When the frame goes or its page has crashed: open questions end, and a device is let go. */
  close(): void
}

/** Answers the wallet API to the app in a frame. Call it before the frame loads. */
export function connectEmbeddedApp(
  frame: HTMLIFrameElement,
  { storage, customHandlers = {}, silenced, isWanted, dapp, ...options }: EmbeddedAppOptions,
): EmbeddedAppConnection {
  const { manifest } = options
  const user: AppUser = {
    isBusy: () => isUserBusy(frame, manifest.id),
    isWithApp: isWanted ?? (async () => true),
  }
  const transport = new AppFrameTransport(frame, {
    mayAsk: origin => mayRunAs(manifest, origin),
    silenced() {
      getPage().close()
      silenced()
    },
    pageStarted(origin) {
      getPage().close()
      // Some apps may go to any site: the dialogs name the one that asks.
      server.setConfig({ page: new AppPage({ ...manifest, url: origin }, user) })
    },
  })
  const server = new WalletApiServer(transport, { page: new AppPage(manifest, user) })
  const session =
    dapp &&
    createDappSession({
      ...dapp,
      manifest,
      getAccounts: options.getAccounts,
      notify: (event, value) => void server.notify(event, value),
    })
  const dappHandlers = session ? createDappHandlers(session) : {}
  const getPage = () => server.walletContext.config.page
  const host: AppHost = { ...options, getPage, tracking: walletApiTracker }
  // Today's answers hold where both interfaces have a method of one name.
  const olderHandlers = isOfToday(manifest)
    ? {}
    : { ...createPlatformHandlers(host), ...defaultRequestHandlers }
  const setCustomHandlers = (handlers: WalletApiRequestHandlers) =>
    server.setCustomHandlers({ ...olderHandlers, ...handlers, ...dappHandlers })
  setCustomHandlers(customHandlers)
  server
    .setPermissions({
      methodIds: [...(manifest.permissions ?? []), ...Object.keys(dappHandlers)],
    })
    .setHandlers({
      ...createWalletHandlers(host),
      ...createStorageHandlers(manifest, storage),
    })
  transport.connect()
  return {
    setCustomHandlers,
    selectAccount: accountId => session?.select(accountId),
    close() {
      getPage().close()
      transport.disconnect()
    },
  }
}

function createWalletHandlers(host: AppHost) {
  return {
    ...createAccountHandlers(host),
    ...createCurrencyHandlers(host),
    ...createBitcoinHandlers(host),
    ...createTransactionHandlers(host),
    ...createExchangeHandlers(host),
    ...createDeviceHandlers(host),
  }
}
