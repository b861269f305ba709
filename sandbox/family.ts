import type { TokenCurrency } from '#core/currencies/currency.ts'
import type { DeviceApp } from './device/device-app.ts'
import type { JsonRoutes, Query, SandboxService } from './service.ts'

/** What the shared walk from scan to broadcast does with a family. */
export type SandboxRoad = {
  currencyId: string
  recipient: string
  /** In whole units of the currency. */
  amount: string
  memo?: string
}

export type DescribeAssets = (collection: string, query: Query) => object[]

export type FamilySettings = {
  /** Environment variables. */
  env?: Record<string, string>
  /** Configuration values by their key. */
  config?: Record<string, unknown>
}

/** What `families/<family>.ts` exports, all of it optional. */
export type SandboxFamily = {
  apps?: DeviceApp[]
  services?: SandboxService[]
  tokens?: TokenCurrency[]
  /** Tokens that no market has: people get them unasked. */
  unpricedTokens?: TokenCurrency[]
  /** Signed records for the device, which the crypto-assets service has in its collections. */
  describe?: DescribeAssets
  /** Signed facts about addresses, by their paths at the metadata service. */
  metadata?: JsonRoutes
  /** Points the wallet to the family's services; `addressOf` takes the name of one. */
  settings?(addressOf: (service: string) => string): FamilySettings
  /** Several where the family's currencies differ. */
  road?: SandboxRoad | SandboxRoad[]
}
