import type { Middleware, Reducer } from '@reduxjs/toolkit'
import { accountData } from '#core/account-data/account-data.ts'
import { accountEntries } from '#core/account-data/account-entries.ts'
import { accountAliases } from '#core/accounts/account-alias.ts'
import { appConfig } from '#core/config/app-config.ts'
import { countervaluesRates } from '#core/countervalues/countervalues.ts'
import { countervaluesApi } from '#core/countervalues/countervalues-api.ts'
import { supportedFiats } from '#core/countervalues/supported-fiats.ts'
import { calApi } from '#core/crypto-assets/tokens-api.ts'
import { featureFlags } from '#core/feature-flags/feature-flags.ts'
import { identities } from '#core/identities/identities.ts'
import { pushDevicesApi } from '#core/identities/push-devices.ts'
import { assetsDataApi } from '#core/market/assets-data.ts'
import { marketApi } from '#core/market/market-api.ts'
import { priceSourceApi } from '#core/market/price-source-api.ts'
import { stablecoins } from '#core/market/stablecoins.ts'
import { postOnboarding } from '#core/post-onboarding/post-onboarding.ts'
import { walletState } from '#core/wallet-state/wallet-state.ts'

/** One key of the state: a slice, or an API with its cache. */
export type StorePart = {
  reducerPath: string
  // biome-ignore lint/suspicious/noExplicitAny: a list holds reducers of every state
  reducer: Reducer<any>
  middleware?: Middleware
}

/** What the core keeps in the store. Rooms bring theirs in files named `*.slice.ts`. */
export const coreParts = [
  accountAliases,
  accountData,
  accountEntries,
  appConfig,
  countervaluesRates,
  featureFlags,
  identities,
  postOnboarding,
  stablecoins,
  supportedFiats,
  walletState,

  assetsDataApi,
  calApi,
  countervaluesApi,
  marketApi,
  priceSourceApi,
  pushDevicesApi,
] as const satisfies readonly StorePart[]

type CorePart = (typeof coreParts)[number]
export type CoreState = { [Part in CorePart as Part['reducerPath']]: ReturnType<Part['reducer']> }
