import { copyWithStructuralSharing } from '@reduxjs/toolkit/query'
import { useEffect, useMemo, useRef, useState } from 'react'
import { flattenAccounts, getAccountCurrency } from '#core/accounts/account-parts.ts'
import type { CountervaluesState } from '#core/countervalues/rates.ts'
import { useCountervaluesState } from '#core/countervalues/use-countervalues.tsx'
import type { CryptoOrTokenCurrency, Currency } from '#core/currencies/currency.ts'
import type { AccountLike } from '#core/model/account.ts'
import {
  getAccountsRangePortfolio,
  getPortfolio,
  type HoldingsHistory,
  type Portfolio,
  type PortfolioRange,
} from './portfolio.ts'

type Target = { range: PortfolioRange; to: Currency }

type PortfolioInput = Target & {
  accounts: readonly AccountLike[]
  /** False when the token accounts are listed beside their parents already. */
  options?: { flattenSourceAccounts?: boolean }
}

export function usePortfolio(input: PortfolioInput): Portfolio {
  return usePortfolioAt(input, useCountervaluesState())
}

const DELAY_WITHOUT_BALANCE = 100
const DELAY_WITHOUT_ACCOUNTS = 300

/** A sync changes accounts many times a second: the portfolio follows at a calmer pace. */
export function useThrottledPortfolio({
  stableThrottleDelay = 5000,
  ...input
}: PortfolioInput & { stableThrottleDelay?: number }): Portfolio {
  const { accounts } = input
  const rates = useCountervaluesState()
  const [used, setUsed] = useState({ accounts, rates })
  const updatedAt = useRef(0)
  const portfolio = usePortfolioAt({ ...input, accounts: used.accounts }, used.rates)

  let delay = DELAY_WITHOUT_BALANCE
  if (portfolio.balanceAvailable) delay = DELAY_WITHOUT_ACCOUNTS
  // Rates change seldom, but come in parts: without their past, the balance seems never to move.
  if (portfolio.availableAccounts.length && used.rates === rates) delay = stableThrottleDelay

  useEffect(() => {
    if (used.accounts === accounts && used.rates === rates) return
    const update = () => {
      updatedAt.current = Date.now()
      setUsed({ accounts, rates })
    }
    // Of a clock that was set back, no more than the delay itself.
    const rest = Math.min(delay, updatedAt.current + delay - Date.now())
    const timer = setTimeout(update, Math.max(0, rest))
    return () => clearTimeout(timer)
  }, [accounts, rates, used, delay])
  return portfolio
}

/** One account's balance and what it was worth. */
export function useBalanceHistoryWithCountervalue({
  account,
  range,
  to,
}: Target & { account: AccountLike }): HoldingsHistory {
  const accounts = useMemo(() => [account], [account])
  return useHoldingsHistory(accounts, range, to)
}

/** The same for everything that the accounts hold of one currency. */
export function useCurrencyPortfolio({
  accounts,
  range,
  to,
  currency,
}: Target & { accounts: readonly AccountLike[]; currency: CryptoOrTokenCurrency }) {
  const holders = useMemo(
    () =>
      flattenAccounts(accounts).filter(account => getAccountCurrency(account).id === currency.id),
    [accounts, currency.id],
  )
  return useHoldingsHistory(holders, range, to)
}

function useHoldingsHistory(
  accounts: readonly AccountLike[],
  range: PortfolioRange,
  to: Currency,
): HoldingsHistory {
  const rates = useCountervaluesState()
  const previous = useRef<HoldingsHistory>(undefined)
  return useMemo(() => {
    const next = getAccountsRangePortfolio(accounts, range, rates, to)
    previous.current = copyWithStructuralSharing(previous.current, next)
    return previous.current as HoldingsHistory
  }, [accounts, range, rates, to])
}

function usePortfolioAt(
  { accounts, range, to, options }: PortfolioInput,
  rates: CountervaluesState,
): Portfolio {
  const { flattenSourceAccounts = true } = options ?? {}
  const previous = useRef<Portfolio>(undefined)
  return useMemo(() => {
    const listed = flattenSourceAccounts ? flattenAccounts(accounts) : accounts
    previous.current = keepEqualParts(previous.current, getPortfolio(listed, range, rates, to))
    return previous.current
  }, [accounts, range, rates, to, flattenSourceAccounts])
}

/** Parts that came out the same stay the same objects, so that charts do not draw them again. */
function keepEqualParts(previous: Portfolio | undefined, next: Portfolio): Portfolio {
  if (!previous) return next
  const { availableAccounts, ...values } = next
  const { availableAccounts: previousAccounts, ...previousValues } = previous
  const shared: typeof values = copyWithStructuralSharing(previousValues, values)
  const hasSameAccounts =
    availableAccounts.length === previousAccounts.length &&
    availableAccounts.every((account, index) => account === previousAccounts[index])
  const isSame =
    hasSameAccounts &&
    shared.balanceHistory === previous.balanceHistory &&
    shared.countervalueChange === previous.countervalueChange &&
    shared.balanceAvailable === previous.balanceAvailable
  return isSame ? previous : { ...shared, availableAccounts }
}
