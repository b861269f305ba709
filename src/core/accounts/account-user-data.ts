import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { AccountUserData } from '#core/model/account.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'

/** The name is empty unless the user chose one. */
export function accountRawToUserData(raw: AccountRaw): AccountUserData {
  const { id, name = '', starred, subAccounts = [] } = raw
  // Older files hold the default names too.
  const defaultName = `${findCryptoCurrencyById(raw.currencyId)?.name} ${raw.index + 1}`
  const starredIds = [{ id, starred }, ...subAccounts].filter(one => one.starred).map(one => one.id)
  return { id, name: name === defaultName ? '' : name, starredIds }
}

export function addUserDataToAccountRaw(raw: AccountRaw, userData: AccountUserData): AccountRaw {
  const starredIds = new Set(userData.starredIds)
  const { subAccounts } = raw
  return {
    ...raw,
    name: userData.name,
    starred: starredIds.has(raw.id),
    ...(subAccounts && {
      subAccounts: subAccounts.map(one => ({ ...one, starred: starredIds.has(one.id) })),
    }),
  }
}
