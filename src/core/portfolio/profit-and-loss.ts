import { flattenAccounts, getAccountCurrency } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { type CountervaluesState, getUnitRate, magnitudeOf } from '#core/countervalues/rates.ts'
import type { Currency } from '#core/currencies/currency.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { reconcile, replayCosts } from './cost-basis.ts'

/** In the smallest unit of the countervalue currency. */
export type PnLResult = {
  /** What the coins that are still there gained since they came. */
  unrealisedPnL: BigNumber
  /** What the coins that left had gained by then. */
  realisedPnL: BigNumber
  totalPnL: BigNumber
  /** What the coins that are still there were worth when they came. */
  costBasis: BigNumber
  /** The same for all coins that ever came. */
  lifetimeCost: BigNumber
}

export type AssetPnL = PnLResult & { totalAmount: BigNumber; averageEntryPrice: BigNumber }

export type PnLOptions = {
  /** Makes up for operations that the account lacks. On by default. */
  reconcileWithBalance?: boolean
}

/** Nothing for an account that never held anything, or whose coins never had a price. */
export function computeAccountPnL(
  account: AccountLike,
  state: CountervaluesState,
  to: Currency,
  { reconcileWithBalance = true }: PnLOptions = {},
): PnLResult | undefined {
  if (!account.operations.length && account.balance.isZero()) return undefined
  const rate = getUnitRate(state, { from: getAccountCurrency(account), to })
  const replayed = replayCosts(account, state, to, reconcileWithBalance)
  if (rate === undefined && replayed.lifetimeCost === 0) return undefined

  const balance = account.balance.toNumber()
  const { cost, realised, lifetimeCost } = reconcileWithBalance
    ? reconcile(replayed, balance, rate)
    : replayed
  // Without a price today, coins are neither gained nor lost.
  const unrealised = rate === undefined ? 0 : balance * rate - cost
  const decimal = (value: number) => withoutNoise(value, lifetimeCost + cost)
  return {
    unrealisedPnL: decimal(unrealised),
    realisedPnL: decimal(realised),
    totalPnL: decimal(unrealised + realised),
    costBasis: decimal(cost),
    lifetimeCost: decimal(lifetimeCost),
  }
}

/** The accounts hold one asset. */
export function aggregateAssetPnL(
  accounts: readonly AccountLike[],
  state: CountervaluesState,
  to: Currency,
  options?: PnLOptions,
): AssetPnL | undefined {
  const results = accounts.flatMap(account => computeAccountPnL(account, state, to, options) ?? [])
  if (!results.length) return undefined
  const total = sumResults(results)
  const wholeUnits = BigNumber.sum(0, ...accounts.map(inWholeUnits))
  return {
    ...total,
    totalAmount: BigNumber.sum(0, ...accounts.map(({ balance }) => balance)),
    averageEntryPrice: wholeUnits.isZero() ? ZERO : total.costBasis.div(wholeUnits),
  }
}

export function aggregatePortfolioPnL(
  accounts: readonly Account[],
  state: CountervaluesState,
  to: Currency,
  options?: PnLOptions,
): PnLResult {
  return sumResults(
    flattenAccounts(accounts).flatMap(
      account => computeAccountPnL(account, state, to, options) ?? [],
    ),
  )
}

export function pnlDirection(value: BigNumber): 'up' | 'down' | 'neutral' {
  if (value.isZero()) return 'neutral'
  return value.isPositive() ? 'up' : 'down'
}

const ZERO = new BigNumber(0)

function sumResults(results: PnLResult[]): PnLResult {
  const sum = (field: keyof PnLResult) => BigNumber.sum(0, ...results.map(one => one[field]))
  return {
    unrealisedPnL: sum('unrealisedPnL'),
    realisedPnL: sum('realisedPnL'),
    totalPnL: sum('totalPnL'),
    costBasis: sum('costBasis'),
    lifetimeCost: sum('lifetimeCost'),
  }
}

function inWholeUnits(account: AccountLike): BigNumber {
  return account.balance.shiftedBy(-magnitudeOf(getAccountCurrency(account)))
}

/** Floating point leaves a little of the large sums behind, where exact decimals give zero. */
function withoutNoise(value: number, largestSum: number): BigNumber {
  return Math.abs(value) < largestSum * 1e-12 ? ZERO : new BigNumber(value.toPrecision(15))
}
