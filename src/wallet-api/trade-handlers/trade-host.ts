import type { DeviceModelId } from '#core/device-models/device-model.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { ExchangeParams } from '#exchange/types/exchange.ts'
import type { KovaAppManifest } from '../types/kova-app-manifest.ts'
import type { AskUser } from '../types/ui-hooks.ts'
import type { ConfirmationDialog, InfoDialog, MenuOption } from './dialog-params.ts'

type OneAccount = { account: AccountLike; parentAccount?: Account }

/** How the user came to a swap, for analytics. */
export type SwapOrigin = { isEmbedded?: boolean | undefined; swapEntryPoint?: string | undefined }
export type ExchangeToStart = Omit<ExchangeParams, 'exchange'> &
  Partial<ExchangeParams> & { origin: SwapOrigin }
export type StartedExchange = {
  /** The provider signs its offer for it. */
  nonce: string
  device: { deviceId: string; modelId: DeviceModelId }
}

/**
 * What the wallet's screens do for trade apps. What only shows something reports to `onError` when the
 * user has closed it.
 */
export type TradeHost = {
  manifest: KovaAppManifest
  /** Those that the user has chosen for the app, as they are now. */
  getAccounts(): readonly Account[]
  findManifest(appId: string): KovaAppManifest | undefined
  /** Hosts whose pages, with those of their sub-domains, dialogs may link to. */
  getTrustedHosts(): string[]
  syncAccounts(accountIds: string[]): void
  goBack(): void
  /** To whoever stakes what the account holds, or to where it gets funds. */
  redirectToProvider(redirect: OneAccount & { source?: string }): void
  showNoFunds: AskUser<OneAccount, never>
  showInfo: AskUser<InfoDialog, never>
  confirm: AskUser<ConfirmationDialog, true>
  chooseOption: AskUser<{ options: MenuOption[] }, string>
  startExchange: AskUser<ExchangeToStart, StartedExchange>
}
