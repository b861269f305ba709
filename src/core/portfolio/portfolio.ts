import { flattenAccounts, getAccountCurrency } from '#core/accounts/account-parts.ts'
import { listOlderMovements, toMovement } from '#core/accounts/recent-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import {
  type CountervaluesState,
  calculateAmount,
  createChartRateReader,
  getUnitRate,
  magnitudeOf,
} from '#core/countervalues/rates.ts'
import type { CryptoOrTokenCurrency, Currency } from '#core/currencies/currency.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { BalanceMovement } from '#core/model/balance-history.ts'
import { getBalanceChange } from '#core/operations/operation-parts.ts'
import { balancesAt } from './balance-series.ts'
import { datesOfRange, type PortfolioRange, type RangeDates } from './portfolio-ranges.ts'
import { changeBetween, type ValueChange } from './value-change.ts'

export { PORTFOLIO_RANGES, type PortfolioRange } from './portfolio-ranges.ts'

export type BalancePoint = { date: Date; value: number }

export type Portfolio = {
  /** Countervalues in the smallest unit, oldest first. */
  balanceHistory: BalancePoint[]
  /** False as long as no account has a countervalue. */
  balanceAvailable: boolean
  countervalueChange: ValueChange
  /** The accounts whose currency has a countervalue. */
  availableAccounts: AccountLike[]
}

/** What all the accounts together were worth. Token accounts count only when they are listed. */
export function getPortfolio(
  accounts: readonly AccountLike[],
  range: PortfolioRange,
  state: CountervaluesState,
  to: Currency,
): Portfolio {
  const points = datesOfRange(range, accounts)
  const totals = points.dates.map(() => 0)
  const availableAccounts: AccountLike[] = []
  for (const { currency, accounts: holders } of groupByCurrency(accounts)) {
    const rates = ratesAt(points, state, currency, to)
    if (!rates) continue
    availableAccounts.push(...holders)
    addTo(totals, holders, points, rates)
  }
  return {
    balanceHistory: points.dates.map((date, i) => ({ date, value: Math.round(totals[i] ?? 0) })),
    balanceAvailable: accounts.length === 0 || availableAccounts.length > 0,
    countervalueChange: changeOf(totals),
    availableAccounts,
  }
}

export type HoldingPoint = BalancePoint & { countervalue?: number }

/** The history of one currency: how much there was, and what it was worth. */
export type HoldingsHistory = {
  history: HoldingPoint[]
  countervalueAvailable: boolean
  countervalueChange: ValueChange
  cryptoChange: ValueChange
}

/** The accounts hold one asset, possibly on several networks: amounts are in the unit of the first. */
export function getAccountsRangePortfolio(
  accounts: readonly AccountLike[],
  range: PortfolioRange,
  state: CountervaluesState,
  to: Currency,
): HoldingsHistory {
  const points = datesOfRange(range, accounts)
  const amounts = points.dates.map(() => 0)
  const values = points.dates.map(() => 0)
  const groups = groupByCurrency(accounts)
  const unit = groups[0] ? magnitudeOf(groups[0].currency) : 0
  let countervalueAvailable = false
  for (const { currency, accounts: holders } of groups) {
    const scales = points.dates.map(() => 10 ** (unit - magnitudeOf(currency)))
    addTo(amounts, holders, points, scales)
    const rates = ratesAt(points, state, currency, to)
    if (!rates) continue
    countervalueAvailable = true
    addTo(values, holders, points, rates)
  }
  return {
    history: points.dates.map((date, i) => ({
      date,
      value: amounts[i] ?? 0,
      countervalue: countervalueAvailable ? Math.round(values[i] ?? 0) : undefined,
    })),
    countervalueAvailable,
    countervalueChange: changeOf(values),
    cryptoChange: changeOf(amounts),
  }
}

type HeldChangeInput = {
  accounts: readonly AccountLike[]
  range: PortfolioRange
  state: CountervaluesState
  to: Currency
  /** By currency id, what the market says of the day, in percentage points. */
  marketDayChanges?: MarketDayChanges | undefined
}
export type MarketDayChanges = Readonly<Record<string, number>>

/**
 * What the accounts hold now, against what the same was worth when the range began: a payment is
 * neither loss nor gain. Over the day the market's own figure goes before the rates of whole hours.
 */
export function getHeldChange(input: HeldChangeInput): ValueChange {
  const { accounts, range, state, to, marketDayChanges = {} } = input
  const [start] = datesOfRange(range, accounts).dates
  let before = 0
  let now = 0
  for (const { currency, accounts: holders } of groupByCurrency(accounts)) {
    const rateAt = createChartRateReader(state, { from: currency, to })
    const rate = getUnitRate(state, { from: currency, to })
    if (rate === undefined) continue
    const points = range === 'day' ? marketDayChanges[currency.id] : undefined
    const rateBefore =
      points !== undefined && points > -100 ? rate / (1 + points / 100) : rateAt(start?.getTime())
    if (!rateBefore) continue
    const held = holders.reduce((sum, { balance }) => sum + balance.toNumber(), 0)
    before += held * rateBefore
    now += held * rate
  }
  return before > 0 ? changeBetween(before, now) : { value: 0, percentage: null }
}

/** Beyond it a percentage says nothing. */
const LARGEST_RATIO = 100_000

type BalanceChangeInput = {
  selectedTimeRange: PortfolioRange
  accounts: readonly Account[]
  currentBalance: number
  portfolio: Pick<Portfolio, 'countervalueChange'>
  cvState: CountervaluesState
  counterValue: Currency
}

/** Over the whole life of the accounts, the change since the first coins came in. */
export function computeBalanceChange(input: BalanceChangeInput): ValueChange {
  const { selectedTimeRange, accounts, currentBalance, portfolio, cvState, counterValue } = input
  if (selectedTimeRange !== 'all') return portfolio.countervalueChange
  const initial = firstCountervalue(accounts, cvState, counterValue)
  if (initial === undefined) return { value: 0, percentage: null }
  const value = currentBalance - initial
  if (value === 0) return { value, percentage: 0 }
  const ratio = value / initial
  return { value, percentage: ratio < LARGEST_RATIO ? ratio : null }
}

function firstCountervalue(
  accounts: readonly Account[],
  state: CountervaluesState,
  to: Currency,
): number | undefined {
  const incoming = flattenAccounts(accounts).flatMap(account => {
    const movement = findFirstIncoming(account)
    return movement ? [{ from: getAccountCurrency(account), movement }] : []
  })
  const [first] = incoming.sort((a, b) => a.movement[0] - b.movement[0])
  if (!first) return undefined
  const { from, movement } = first
  const [time, amount] = movement
  return calculateAmount(state, { from, to }, new BigNumber(amount), time)?.toNumber()
}

function findFirstIncoming(account: AccountLike): BalanceMovement | undefined {
  const older = listOlderMovements(account).find(([, amount]) => amount > 0)
  if (older) return older
  const operation = account.operations.findLast(one => getBalanceChange(one).gt(0))
  return operation && toMovement(operation)
}

type Holding = { currency: CryptoOrTokenCurrency; accounts: AccountLike[] }

export function groupByCurrency(accounts: readonly AccountLike[]): Holding[] {
  const holdings = new Map<string, Holding>()
  for (const account of accounts) {
    const currency = getAccountCurrency(account)
    const holding = holdings.get(currency.id)
    if (holding) holding.accounts.push(account)
    else holdings.set(currency.id, { currency, accounts: [account] })
  }
  return [...holdings.values()]
}

/** The rate of each date, or nothing for a currency without a present countervalue. */
function ratesAt(
  { dates }: RangeDates,
  state: CountervaluesState,
  from: Currency,
  to: Currency,
): number[] | undefined {
  if (getUnitRate(state, { from, to }) === undefined) return undefined
  const rateAt = createChartRateReader(state, { from, to })
  // The last date means now: a rate can be newer than the date, which is kept for a minute.
  return dates.map((date, i) => rateAt(i < dates.length - 1 ? date.getTime() : undefined) ?? 0)
}

function addTo(totals: number[], accounts: AccountLike[], points: RangeDates, factors: number[]) {
  for (const account of accounts)
    for (const [i, balance] of balancesAt(account, points).entries())
      totals[i] = (totals[i] ?? 0) + balance * (factors[i] ?? 0)
}

function changeOf(values: number[]): ValueChange {
  return changeBetween(values[0] ?? 0, values.at(-1) ?? 0)
}
