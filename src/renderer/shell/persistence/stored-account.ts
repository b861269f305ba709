import {
  accountRawToUserData,
  addUserDataToAccountRaw,
  fromAccountRaw,
  toAccountRaw,
} from '#core/accounts/account-raw.ts'
import { withRecentOperations } from '#core/accounts/recent-operations.ts'
import { type CurrencyConfig, getCurrencyConfiguration } from '#core/config/currency-config.ts'
import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { Account, AccountUserData } from '#core/model/account.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'
import { accountMigrations, type OlderAccountRaw } from './account-migrations.ts'

export type AccountWithUserData = [account: Account, userData: AccountUserData]

/** One element of the stored list of accounts. */
export type StoredAccountEntry = { data: AccountRaw; version: number }

const VERSION = accountMigrations.length

export const storedAccountCodec = {
  version: VERSION,

  async encode(...[account, userData]: AccountWithUserData): Promise<StoredAccountEntry> {
    const raw = await toAccountRaw(withRecentOperations(account))
    return { data: addUserDataToAccountRaw(raw, userData), version: VERSION }
  },

  async decode({ data, version }: StoredAccountEntry): Promise<AccountWithUserData> {
    const raw = accountMigrations
      .slice(version)
      .reduce((older, migrate) => migrate(older), withoutForeignNfts(data) as OlderAccountRaw)
    return [await fromAccountRaw(raw), accountRawToUserData(raw)]
  },
}

type EvmConfig = CurrencyConfig & { supportedTokens?: string[] }

/** Operations that moved collectibles mean nothing on a chain that has none of them. */
function withoutForeignNfts(raw: AccountRaw): AccountRaw {
  if (findCryptoCurrencyById(raw.currencyId)?.family !== 'evm') return raw
  const { supportedTokens = [] } = getCurrencyConfiguration<EvmConfig>(raw.currencyId)
  if (supportedTokens.some(kind => kind === 'erc721' || kind === 'erc1155')) return raw
  return { ...raw, operations: raw.operations.filter(operation => !operation.nftOperations) }
}
