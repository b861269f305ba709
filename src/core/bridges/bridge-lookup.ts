import { getMainAccount } from '#core/accounts/account-parts.ts'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { loadCoinModulePart } from '#core/coin-modules/coin-module-registry.ts'
import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { getEnv } from '#core/env/env.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { AccountBridge, CurrencyBridge, FamilyBridge } from '#core/model/account-bridge.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import { decorateAccountBridge } from './bridge-decoration.ts'

/**
 * The bridge of the account's family, which is loaded at first use. Code of one family may name its
 * own kind of transaction and account.
 */
export async function getAccountBridge<
  T extends TransactionCommon = TransactionCommon,
  A extends Account = Account,
  S extends TransactionStatus = TransactionStatus,
>(account: AccountLike, parentAccount?: Account | null): Promise<AccountBridge<T, A, S>> {
  return getAccountBridgeByFamily<T, A, S>(getFamilyOfAccount(account, parentAccount))
}

/** The same promise for every call, unless loading fails. */
export function getAccountBridgeByFamily<
  T extends TransactionCommon = TransactionCommon,
  A extends Account = Account,
  S extends TransactionStatus = TransactionStatus,
>(family: string): Promise<AccountBridge<T, A, S>> {
  const bridge: Promise<unknown> = loadAccountBridge(family, isMocked())
  return bridge as Promise<AccountBridge<T, A, S>>
}

export function findLoadedAccountBridge(family: string): AccountBridge | undefined {
  return loadAccountBridge.peek(family, isMocked())
}

export async function getCurrencyBridge(currency: CryptoCurrency): Promise<CurrencyBridge> {
  return (await loadFamilyBridges(getCurrencyFamily(currency), isMocked())).currencyBridge
}

export function getFamilyOfAccount(account: AccountLike, parentAccount?: Account | null): string {
  return getCurrencyFamily(getMainAccount(account, parentAccount).currency)
}

function isMocked(): boolean {
  return getEnv('MOCK') !== ''
}

type FamilyBridges = { accountBridge: FamilyBridge; currencyBridge: CurrencyBridge }

const forEver = { ttl: Number.POSITIVE_INFINITY, max: Number.POSITIVE_INFINITY }

const loadFamilyBridges = createAsyncCache(
  async (family: string, isMocked: boolean): Promise<FamilyBridges> => {
    const mock = isMocked && (await loadCoinModulePart(family, 'loadMockBridge'))
    if (mock) return mock
    const setup = await loadCoinModulePart(family, 'loadSetup')
    const { accountBridge, currencyBridge } = setup ?? {}
    if (accountBridge && currencyBridge) return { accountBridge, currencyBridge }
    const { genericCoinBridge } = await import('#core/generic-bridge/generic-bridge.ts')
    const generic = await genericCoinBridge(family)
    return {
      accountBridge: accountBridge ?? generic.accountBridge,
      currencyBridge: currencyBridge ?? generic.currencyBridge,
    }
  },
  undefined,
  forEver,
)

const loadAccountBridge = createAsyncCache(
  async (family: string, isMocked: boolean): Promise<AccountBridge> => {
    const [{ accountBridge }, extensions] = await Promise.all([
      loadFamilyBridges(family, isMocked),
      loadCoinModulePart(family, 'loadBridgeExtensions'),
    ])
    return decorateAccountBridge(accountBridge, extensions)
  },
  undefined,
  forEver,
)
