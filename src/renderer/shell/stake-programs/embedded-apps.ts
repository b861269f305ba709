import { createContext } from 'react'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { WalletState } from '#core/wallet-state/wallet-state.ts'

export type EmbeddedAppManifest = {
  id: string
  name: string
  dapp?: { networks: { currency: string; chainID: number }[] }
}

/** What staking needs of the embedded apps. */
export type EmbeddedApps = {
  /** Those that the user added come first. */
  findManifest(appId: string): EmbeddedAppManifest | undefined
  /** Whether the app reaches the wallet as an Ethereum page does, and not through the wallet API. */
  isDappManifest(manifest: EmbeddedAppManifest): boolean
  buildAppUrlWithParams(
    manifest: EmbeddedAppManifest,
    params: Record<string, string>,
  ): string | undefined
  toWalletApiAccount(
    walletState: WalletState,
    account: AccountLike,
    parentAccount?: Account | null,
  ): { id: string }
}

/** Supplied by the room of the embedded apps. Without it there are none, and nothing leads to them. */
export const EmbeddedAppsContext = createContext<EmbeddedApps | undefined>(undefined)
