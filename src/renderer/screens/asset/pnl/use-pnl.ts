import { useMemo } from 'react'
import type { CountervaluesState } from '#core/countervalues/rates.ts'
import type { Currency } from '#core/currencies/currency.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import {
  type AssetPnL,
  aggregateAssetPnL,
  aggregatePortfolioPnL,
  type PnLOptions,
  type PnLResult,
} from '#core/portfolio/profit-and-loss.ts'

/** The accounts hold one asset. */
export function useAssetPnL(
  accounts: readonly AccountLike[],
  rates: CountervaluesState,
  to: Currency,
  options?: PnLOptions,
): AssetPnL | undefined {
  return useMemo(
    () => aggregateAssetPnL(accounts, rates, to, options),
    [accounts, rates, to, options],
  )
}

export function usePortfolioPnL(
  accounts: readonly Account[],
  rates: CountervaluesState,
  to: Currency,
  options?: PnLOptions,
): PnLResult {
  return useMemo(
    () => aggregatePortfolioPnL(accounts, rates, to, options),
    [accounts, rates, to, options],
  )
}
