import { createSelector, lruMemoize } from '@reduxjs/toolkit'
import { isMadeUpAccountId } from '#core/accounts/account-id.ts'
import { flattenAccounts, getAccountCurrency } from '#core/accounts/account-parts.ts'
import { isUpToDateAccount } from '#core/accounts/account-state.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { getEnv } from '#core/env/env.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import type { RendererState } from '../renderer-state.ts'

export function accountsSelector(state: RendererState): Account[] {
  return state.accounts
}

const selectOwnedAccounts = createSelector([accountsSelector], accounts =>
  accounts.filter(({ id }) => !isMadeUpAccountId(id)),
)

/** Those that a chain knows. With `MOCK` the chains are made up too. */
export function syncedAccountsSelector(state: RendererState): Account[] {
  return getEnv('MOCK') ? accountsSelector(state) : selectOwnedAccounts(state)
}

export function accountSelector(state: RendererState, accountId: string): Account | undefined {
  return state.accounts.find(({ id }) => id === accountId)
}

const keepWhileLookingTheSame = lruMemoize((accounts: Account[]) => accounts, {
  resultEqualityCheck: lookTheSame,
})

/** The same list until an account comes, goes or changes its balance or swaps: for lists. */
export function shallowAccountsSelector(state: RendererState): Account[] {
  return keepWhileLookingTheSame(state.accounts)
}

function lookTheSame(before: Account[], now: Account[]): boolean {
  return (
    before.length === now.length &&
    before.every((account, index) => {
      const other = now[index]
      return account === other || (other && signatureOf(account) === signatureOf(other))
    })
  )
}

function signatureOf(account: Account): string {
  const parts = flattenAccounts([account]).map(
    ({ id, balance, swapHistory }) => `${id}-${balance}-swapHistory(${swapHistory.length})`,
  )
  // Lists show offers that a Canton account has not accepted yet.
  if ('cantonResources' in account) parts.push(JSON.stringify(account.cantonResources))
  return parts.join()
}

export function hasAccountsSelector(state: RendererState): boolean {
  return state.accounts.length > 0
}

export const flattenedAccountsSelector = createSelector([accountsSelector], flattenAccounts)

/** Whether there is anything to spend, be it coins or tokens. */
export function hasFundsSelector(state: RendererState): boolean {
  return flattenedAccountsSelector(state).some(({ spendableBalance }) => spendableBalance.gt(0))
}

const flattenedShallowAccountsSelector = createSelector([shallowAccountsSelector], flattenAccounts)

/** Each currency once, by name. */
export const accountCurrenciesSelector = createSelector(
  [flattenedShallowAccountsSelector],
  listCurrencies,
)
export const topLevelCurrenciesSelector = createSelector([shallowAccountsSelector], listCurrencies)

function listCurrencies(accounts: AccountLike[]): CryptoOrTokenCurrency[] {
  const byId = new Map<string, CryptoOrTokenCurrency>()
  for (const currency of accounts.map(getAccountCurrency)) {
    if (!byId.has(currency.id)) byId.set(currency.id, currency)
  }
  return [...byId.values()].sort((a, b) => a.name.localeCompare(b.name))
}

export const starredAccountsSelector = createSelector(
  [flattenedShallowAccountsSelector, state => walletStateSelector(state).starredAccountIds],
  (accounts, starredIds) => accounts.filter(({ id }) => starredIds.includes(id)),
)

export function isUpToDateAccountSelector(state: RendererState, accountId: string): boolean {
  const account = accountSelector(state, accountId)
  return account !== undefined && isUpToDateAccount(account)
}

export const accountsWithUpToDateSelector = createSelector([syncedAccountsSelector], accounts =>
  accounts.map(account => ({ account, isUpToDate: isUpToDateAccount(account) })),
)
