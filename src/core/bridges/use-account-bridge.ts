import { use, useMemo } from 'react'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import {
  findLoadedAccountBridge,
  getAccountBridgeByFamily,
  getFamilyOfAccount,
} from './bridge-lookup.ts'

/** Drawing waits until the family's code has loaded. */
export function useAccountBridge<
  T extends TransactionCommon = TransactionCommon,
  A extends Account = Account,
>(account: AccountLike, parentAccount?: Account | null): AccountBridge<T, A>
export function useAccountBridge<
  T extends TransactionCommon = TransactionCommon,
  A extends Account = Account,
>(
  account: AccountLike | null | undefined,
  parentAccount?: Account | null,
): AccountBridge<T, A> | undefined
export function useAccountBridge(
  account: AccountLike | null | undefined,
  parentAccount?: Account | null,
) {
  return account ? use(loadBridge(getFamilyOfAccount(account, parentAccount))) : undefined
}

/** In the order of the accounts. The list stays the same while the families do. */
export function useAccountBridges(accounts: readonly Account[]): AccountBridge[] {
  const families = accounts.map(account => getFamilyOfAccount(account))
  const bridgeByFamily = new Map<string, AccountBridge>()
  // All families load at once, also while the first one holds up the drawing.
  const loading = new Map(families.map(family => [family, loadBridge(family)]))
  for (const [family, bridge] of loading) bridgeByFamily.set(family, use(bridge))
  const key = families.join()
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key stands for both
  return useMemo(() => families.map(family => bridgeByFamily.get(family) as AccountBridge), [key])
}

/** React draws again before it reports a failure, and must find the same one, or it loads for ever. */
const FAILURE_LIFETIME = 1000
const failures = new Map<string, Promise<AccountBridge>>()

function loadBridge(family: string): Promise<AccountBridge> {
  const failure = failures.get(family)
  if (failure) return failure
  const loading = getAccountBridgeByFamily(family)
  const value = findLoadedAccountBridge(family)
  // React shows a fallback for every promise that it meets for the first time, unless it has this mark.
  if (value) return Object.assign(loading, { status: 'fulfilled', value })
  loading.catch(() => {
    if (failures.has(family)) return
    failures.set(family, loading)
    setTimeout(() => failures.delete(family), FAILURE_LIFETIME)
  })
  return loading
}
