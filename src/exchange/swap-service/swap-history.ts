import { changeHolders, flattenAccounts, getParentAccount } from '#core/accounts/account-parts.ts'
import { findSwapPayment } from '#core/accounts/swap-payments.ts'
import { getTokenAccount } from '#core/accounts/token-accounts.ts'
import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { type CryptoOrTokenCurrency, isTokenCurrency } from '#core/currencies/currency.ts'
import { appLogger } from '#core/log/app-logger.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import type { SwapHistoryEntry } from '#core/model/swap-history.ts'

export type PastSwap = SwapHistoryEntry & {
  fromAccount: AccountLike
  fromParentAccount?: Account
  /** Missing once the user has removed it. */
  toAccount?: AccountLike
  toParentAccount?: Account
  toCurrency?: CryptoOrTokenCurrency
  /** The payment. Missing when its chain never took it, and when it is too old to be stored. */
  operation?: Operation
}

/** All swaps that the accounts and their token accounts remember. */
export async function listSwapHistory(accounts: readonly Account[]): Promise<PastSwap[]> {
  const swaps = flattenAccounts(accounts).flatMap(account =>
    account.swapHistory.map(entry => ({ account, entry })),
  )
  return Promise.all(
    swaps.map(async ({ account, entry }) => {
      const fromParentAccount = getParentAccount(account, accounts)
      const operation = findSwapPayment(entry, listPayments(account, fromParentAccount))
      return {
        ...entry,
        fromAccount: account,
        ...(operation && { operation }),
        ...(fromParentAccount && { fromParentAccount }),
        ...findReceiver(accounts, entry, await findReceivedCurrency(entry)),
      }
    }),
  )
}

/** Only the main account knows of a token payment that failed. */
export const listPayments = (account: AccountLike, mainAccount?: Account): Operation[] =>
  [account, ...(mainAccount ? [mainAccount] : [])].flatMap(({ operations, pendingOperations }) => [
    ...operations,
    ...pendingOperations,
  ])

/** Also of an account that the user has removed since. */
export async function findReceivedCurrency({
  receiverAccountId,
  tokenId,
}: SwapHistoryEntry): Promise<CryptoOrTokenCurrency | undefined> {
  if (!tokenId) return findCryptoCurrencyById(receiverAccountId.split(':')[2] ?? '')
  try {
    return await getCryptoAssetsStore().findTokenById(tokenId)
  } catch (error) {
    // The history is shown without the amounts that it cannot write.
    appLogger.warn('the token of a swap could not be read', { tokenId, error })
    return undefined
  }
}

function findReceiver(
  accounts: readonly Account[],
  { receiverAccountId }: SwapHistoryEntry,
  toCurrency: CryptoOrTokenCurrency | undefined,
): Pick<PastSwap, 'toAccount' | 'toParentAccount' | 'toCurrency'> {
  if (!toCurrency) return {}
  const mainAccount = accounts.find(({ id }) => id === receiverAccountId)
  if (!mainAccount) return { toCurrency }
  if (!isTokenCurrency(toCurrency)) return { toCurrency, toAccount: mainAccount }
  const toAccount = getTokenAccount(mainAccount, toCurrency)
  return { toCurrency, toAccount, toParentAccount: mainAccount }
}

export type SwapHistoryDay = { day: Date; data: (PastSwap & { date: Date })[] }

/** The latest first. */
export async function groupSwapHistoryByDay(
  accounts: readonly Account[],
): Promise<SwapHistoryDay[]> {
  const days = new Map<number, SwapHistoryDay>()
  const dated = (await listSwapHistory(accounts)).flatMap(swap => {
    const date = swap.operation?.date ?? swap.paidAt
    return date ? [{ ...swap, date }] : []
  })
  dated.sort((a, b) => b.date.getTime() - a.date.getTime())
  for (const swap of dated) {
    const day = new Date(swap.date)
    day.setHours(0, 0, 0, 0)
    const section = days.get(day.getTime()) ?? { day, data: [] }
    section.data.push(swap)
    days.set(day.getTime(), section)
  }
  return [...days.values()]
}

/** The main account with one more swap in the history of the account that paid, unless it is there. */
export function addSwapToAccount(
  mainAccount: Account,
  payingAccountId: string,
  entry: SwapHistoryEntry,
): Account {
  return updateSwapHistory(mainAccount, payingAccountId, history =>
    history.some(known => isSameSwap(known, entry)) ? history : [...history, entry],
  )
}

const isSameSwap = (one: SwapHistoryEntry, other: SwapHistoryEntry): boolean =>
  one.swapId === other.swapId && one.operationId === other.operationId

export function updateSwapHistory(
  mainAccount: Account,
  accountId: string,
  update: (history: SwapHistoryEntry[]) => SwapHistoryEntry[],
): Account {
  return changeHolders(mainAccount, holder =>
    holder.id === accountId ? { ...holder, swapHistory: update(holder.swapHistory) } : holder,
  )
}
