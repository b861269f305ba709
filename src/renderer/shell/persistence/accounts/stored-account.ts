import {
  accountRawToUserData,
  addUserDataToAccountRaw,
  fromAccountRaw,
  toAccountRaw,
} from '#core/accounts/account-raw.ts'
import { withRecentOperations } from '#core/accounts/recent-operations.ts'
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
      .reduce((older, migrate) => migrate(older), data as OlderAccountRaw)
    return [await fromAccountRaw(raw), accountRawToUserData(raw)]
  },
}
