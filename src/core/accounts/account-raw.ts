import { BigNumber } from '#core/amounts/big-number.ts'
import { loadCoinModulePart } from '#core/coin-modules/coin-module-registry.ts'
import { getCurrencyFamily, isCurrencySupported } from '#core/coin-modules/supported-currencies.ts'
import {
  findCryptoCurrencyById,
  getCryptoCurrencyById,
} from '#core/currencies/crypto-currencies.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import type { Account, AccountUserData } from '#core/model/account.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'
import { readWhenAsked } from './read-when-asked.ts'
import { assignFromAccountRaw, assignToAccountRaw } from './staking-resources.ts'
import {
  fromHoldingRaw,
  readOlderMovements,
  readOperations,
  toHoldingRaw,
} from './stored-form/holding-raw.ts'
import {
  addSubAccounts,
  addSubOperations,
  toSubAccountsRaw,
} from './stored-form/sub-accounts-raw.ts'

const copiedFields = ['xpub', 'syncHash', 'readiness', 'sequence', 'paymentNotices'] as const

export async function fromAccountRaw(raw: AccountRaw, family?: AccountRawHooks): Promise<Account> {
  const currency = getCryptoCurrencyById(raw.currencyId)
  const hooks = family ?? (await loadHooks(currency))
  const account: Account = {
    type: 'Account',
    ...fromHoldingRaw(raw, hooks),
    seedIdentifier: raw.seedIdentifier,
    derivationMode: raw.derivationMode,
    index: raw.index,
    freshAddress: raw.freshAddress,
    freshAddressPath: raw.freshAddressPath,
    used: raw.used ?? (raw.operations.length > 0 || raw.balance !== '0'),
    currency,
    blockHeight: raw.blockHeight,
    lastSyncDate: new Date(raw.lastSyncDate ?? 0),
    ...pickPresent(raw, copiedFields),
  }
  // Where a token pays the fees, its family adds it: a start must not wait for a service.
  const feesCurrency = raw.feesCurrencyId && findCryptoCurrencyById(raw.feesCurrencyId)
  if (feesCurrency) account.feesCurrency = feesCurrency
  if (raw.nfts) account.nfts = raw.nfts.map(nft => ({ ...nft, amount: new BigNumber(nft.amount) }))
  if (raw.subAccounts) await addSubAccounts(account, raw.subAccounts, hooks)
  // Without operations, the next sync reads the whole history and finds unknown tokens again.
  if (!account.unknownTokenAccounts) {
    readWhenAsked(account, 'operations', () => {
      const operations = readOperations(raw, hooks)
      addSubOperations(operations, account.subAccounts)
      return operations
    })
    readOlderMovements(account, raw)
  }
  hooks.assignFromAccountRaw?.(raw, account)
  return account
}

export async function toAccountRaw(
  account: Account,
  family?: AccountRawHooks,
): Promise<AccountRaw> {
  const hooks = family ?? (await loadHooks(account.currency))
  const raw: AccountRaw = {
    ...toHoldingRaw(account, hooks),
    seedIdentifier: account.seedIdentifier,
    derivationMode: account.derivationMode,
    index: account.index,
    freshAddress: account.freshAddress,
    freshAddressPath: account.freshAddressPath,
    used: account.used,
    currencyId: account.currency.id,
    blockHeight: account.blockHeight,
    lastSyncDate: account.lastSyncDate.toISOString(),
    ...pickPresent(account, copiedFields),
  }
  if (account.feesCurrency) raw.feesCurrencyId = account.feesCurrency.id
  if (account.nfts) raw.nfts = account.nfts.map(nft => ({ ...nft, amount: nft.amount.toFixed() }))
  if (account.subAccounts || account.unknownTokenAccounts) {
    raw.subAccounts = toSubAccountsRaw(account, hooks)
  }
  hooks.assignToAccountRaw?.(account, raw)
  return raw
}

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

const genericHooks: AccountRawHooks = { assignToAccountRaw, assignFromAccountRaw }

async function loadHooks(currency: CryptoCurrency): Promise<AccountRawHooks> {
  if (!isCurrencySupported(currency)) return genericHooks
  const own = await loadCoinModulePart(getCurrencyFamily(currency), 'loadAccountRawAssign')
  return { ...genericHooks, ...own }
}

function pickPresent<Source extends object, Key extends keyof Source>(
  source: Source,
  keys: readonly Key[],
): Partial<Pick<Source, Key>> {
  const present = keys.filter(key => source[key] !== undefined)
  return Object.fromEntries(present.map(key => [key, source[key]])) as Partial<Pick<Source, Key>>
}
