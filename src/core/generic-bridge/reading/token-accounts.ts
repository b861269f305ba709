import { makeEmptyTokenAccount } from '#core/accounts/token-accounts.ts'
import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { countOperations, findCreationDate } from '#core/bridge-builders/account-shape.ts'
import { groupBy } from '#core/collections/group-by.ts'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import { log } from '#core/log/log.ts'
import type { TokenAccount } from '#core/model/account.ts'
import type { Asset, Balance } from '#core/model/coin-api.ts'
import type { Operation } from '#core/model/operation.ts'
import type { ChainModule } from '../chain-module.ts'
import { toBigNumber } from '../integer-amounts.ts'
import { type TokenOperation, toTokenAccountOperations, updateHistory } from './account-history.ts'
import { getAssetKey } from './chain-balances.ts'

export type FindToken = (asset: Partial<Asset>) => TokenCurrency | undefined

type TokenSearch = {
  /** The account's address. */
  owner: string
  assets: Asset[]
  /** Their tokens stay known when the list of tokens has dropped them, or gives no answer. */
  known: TokenAccount[]
  hiddenTokenIds?: readonly string[] | undefined
}

/**
 * Looks every asset up once. Tokens that nobody knows or the user has hidden stay out; so do new ones
 * that found no answer, and the result is not complete then.
 */
export async function resolveTokens(
  module: Pick<ChainModule, 'hooks'>,
  { owner, assets, known, hiddenTokenIds = [] }: TokenSearch,
): Promise<{ findToken: FindToken; isComplete: boolean }> {
  let isComplete = true
  // Accounts are sent thousands of unknown tokens: no search for each.
  const knownTokens = new Map(
    known.flatMap(({ token }) => {
      const asset = module.hooks.getAssetFromToken?.(token, owner)
      return asset ? [[getAssetKey(asset), token]] : []
    }),
  )
  const byKey = new Map(
    assets.filter(({ type }) => type !== 'native').map(asset => [getAssetKey(asset), asset]),
  )
  const tokens = await mapWithConcurrencyLimit(10, [...byKey], async ([key, asset]) => {
    const listed = await module.hooks.getTokenFromAsset?.(asset).catch(error => {
      log('accounts', `the token ${key} cannot be looked up`, error)
      if (!knownTokens.has(key)) isComplete = false
      return undefined
    })
    const token = listed ?? knownTokens.get(key)
    return [key, token && !hiddenTokenIds.includes(token.id) ? token : undefined] as const
  })
  const tokenByKey = new Map(tokens)
  return { findToken: asset => tokenByKey.get(getAssetKey(asset)), isComplete }
}

type TokenData = {
  accountId: string
  known: TokenAccount[]
  balances: Balance[]
  operations: TokenOperation[]
  findToken: FindToken
  hiddenTokenIds?: readonly string[]
  fromHeight: number
  isReadAnew?: boolean
  /** Some chains list their tokens for an address that never had any. */
  isAddressUsed: boolean
}

/** One account for each token that the address holds, has held or is ready to hold. */
export function updateTokenAccounts(data: TokenData): TokenAccount[] {
  const { accountId, known, operations, hiddenTokenIds = [] } = data
  const held = new Map<string, Balance>()
  const tokens = new Map(known.map(({ token }) => [token.id, token]))
  for (const balance of data.balances) {
    const token = balance.stake ? undefined : data.findToken(balance.asset)
    if (!token) continue
    held.set(token.id, balance)
    tokens.set(token.id, token)
  }
  const operationsByToken = groupBy(operations, ({ token }) => token.id)
  for (const { token } of operations) tokens.set(token.id, token)

  return [...tokens.values()]
    .filter(({ id }) => !hiddenTokenIds.includes(id))
    .map(token => {
      const before =
        known.find(account => account.token.id === token.id) ??
        makeEmptyTokenAccount({ id: accountId }, token)
      const fetched = toTokenAccountOperations(
        before.id,
        (operationsByToken.get(token.id) ?? []).map(({ operation }) => operation),
      )
      return updateTokenAccount(before, token, held.get(token.id), fetched, data)
    })
    .filter(account => {
      const isReady = data.isAddressUsed && held.has(account.token.id)
      return isReady || account.balance.gt(0) || hasPast(account)
    })
}

function updateTokenAccount(
  before: TokenAccount,
  token: TokenCurrency,
  held: Balance | undefined,
  fetched: Operation[],
  { fromHeight, isReadAnew }: Pick<TokenData, 'fromHeight' | 'isReadAnew'>,
): TokenAccount {
  const { value = 0n, locked = 0n, details = before.details } = held ?? {}
  const operations = updateHistory(before.operations, fetched, fromHeight, { isReadAnew })
  return {
    ...before,
    token,
    balance: toBigNumber(value),
    spendableBalance: toBigNumber(value > locked ? value - locked : 0n),
    operations,
    operationsCount: fromHeight > 0 ? countOperations(before, operations) : operations.length,
    creationDate: findCreationDate(before, operations),
    ...(details && { details }),
    isGivenUp: !held || undefined,
  }
}

function hasPast({ operations, pendingOperations, swapHistory }: TokenAccount): boolean {
  return operations.length > 0 || pendingOperations.length > 0 || swapHistory.length > 0
}
