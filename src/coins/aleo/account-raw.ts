import { assignFromAccountRaw, assignToAccountRaw } from '#core/accounts/staking-resources.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'
import type { AleoAccount } from './account.ts'
import { hasAleoTokens } from './config.ts'

type StoredResources = {
  viewKey: string
  provableApi: string | null
  privateBalance: string | null
  unspentPrivateRecords: string | null
  lastPrivateSyncDate: string | null
}
type AleoAccountRaw = AccountRaw & { aleoResources?: StoredResources }

export const aleoRawHooks: AccountRawHooks<AleoAccount> = {
  assignToAccountRaw(account, raw: AleoAccountRaw) {
    assignToAccountRaw(account, raw)
    const { aleoResources: own } = account
    if (!own) return
    raw.aleoResources = {
      viewKey: own.viewKey,
      provableApi: own.provableApi && JSON.stringify(own.provableApi),
      privateBalance: own.privateBalance?.toFixed() ?? null,
      unspentPrivateRecords: own.unspentPrivateRecords && JSON.stringify(own.unspentPrivateRecords),
      lastPrivateSyncDate: own.lastPrivateSyncDate?.toISOString() ?? null,
    }
  },
  assignFromAccountRaw(raw: AleoAccountRaw, account) {
    assignFromAccountRaw(raw, account)
    // What nobody updates any more would only mislead.
    if (!hasAleoTokens(account.currency.id)) delete account.subAccounts
    const { aleoResources: stored } = raw
    if (!stored) return
    const { provableApi, privateBalance, unspentPrivateRecords, lastPrivateSyncDate } = stored
    account.aleoResources = {
      viewKey: stored.viewKey,
      provableApi: provableApi && JSON.parse(provableApi),
      privateBalance: privateBalance === null ? null : new BigNumber(privateBalance),
      unspentPrivateRecords: unspentPrivateRecords && JSON.parse(unspentPrivateRecords),
      lastPrivateSyncDate: lastPrivateSyncDate === null ? null : new Date(lastPrivateSyncDate),
    }
  },
}
