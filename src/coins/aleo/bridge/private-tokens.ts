import { listTokenAccounts } from '#core/accounts/account-parts.ts'
import { getTokenAccount } from '#core/accounts/token-accounts.ts'
import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import { log } from '#core/log/log.ts'
import type { TokenAccount } from '#core/model/account.ts'
import { mergeOperations } from '#core/operations/merge-operations.ts'
import { type AleoAccount, type PrivateRecord, sumRecords } from '../account.ts'
import type { PrivateHistory } from '../history/private-history.ts'
import { CREDITS } from '../modes.ts'
import type { OwnedRecord } from '../node/scanner.ts'
import { dropSettled, getPrivateToken } from './two-balances.ts'

export type TokenPart = PrivateHistory & { token: TokenCurrency }

/** Tokens that only the public balance has: now it is known that there is nothing else. */
export function updateTokens(
  account: AleoAccount,
  parts: TokenPart[],
  allUnspent: PrivateRecord[],
): TokenAccount[] {
  const holders = new Map(listTokenAccounts(account).map(one => [one.id, one]))
  for (const { token } of parts) {
    const holder = getTokenAccount(account, token)
    holders.set(holder.id, holder)
  }
  return [...holders.values()].map(holder => {
    const part = parts.find(({ token }) => token.id === holder.token.id)
    const { operations = [], unspentRecords = [] } = part ?? {}
    const before = getPrivateToken(holder)
    const all = mergeOperations(before.operations, operations)
    const balance = sumRecords(unspentRecords)
    return {
      ...before,
      balance,
      spendableBalance: balance,
      operations: all,
      operationsCount: all.length,
      pendingOperations: dropSettled(before.pendingOperations, allUnspent),
      details: { unspentPrivateRecords: unspentRecords },
    }
  })
}

/** Of the programs that have given the account a record, those in the wallet's list of tokens. */
export async function findTokens(
  account: AleoAccount,
  records: OwnedRecord[],
  hiddenTokenIds: readonly string[],
): Promise<TokenCurrency[]> {
  const programs = new Set(records.map(({ program_name }) => program_name))
  programs.delete(CREDITS)
  const known = new Map(
    listTokenAccounts(account).map(({ token }) => [token.contractAddress, token]),
  )
  const store = getCryptoAssetsStore()
  const found = await mapWithConcurrencyLimit(4, [...programs], async program => {
    const token = known.get(program)
    if (token) return token
    try {
      return await store.findTokenByAddressInCurrency(program, account.currency.id)
    } catch (error) {
      // The next search lists all records again.
      log('aleo', `the token ${program} cannot be looked up`, error)
      return undefined
    }
  })
  return found.filter(token => token !== undefined).filter(({ id }) => !hiddenTokenIds.includes(id))
}
