import { flattenAccounts, getAccountCurrency } from '#core/accounts/account-parts.ts'
import type { Account } from '#core/model/account.ts'

export type NetworkBalance = { ticker: string; networkName: string; id: string }

/** Which assets the user holds on which network, without amounts. */
export function getBalancesByNetwork(accounts: readonly Account[]): Record<string, NetworkBalance> {
  const balances: Record<string, NetworkBalance> = {}
  for (const account of accounts) {
    const networkName = account.currency.name
    for (const holding of flattenAccounts([account])) {
      if (!holding.balance.gt(0)) continue
      const { ticker, id } = getAccountCurrency(holding)
      balances[`${ticker}:${networkName}`] = { ticker, networkName, id }
    }
  }
  return balances
}
