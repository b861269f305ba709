import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { listOlderMovements, toMovement } from '#core/accounts/recent-operations.ts'
import {
  type CountervaluesState,
  countervaluePairId,
  createRateReader,
  type RateHistory,
} from '#core/countervalues/rates.ts'
import type { Currency } from '#core/currencies/currency.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { BalanceMovement } from '#core/model/balance-history.ts'

/** Numbers and not exact decimals: a portfolio replays 100,000 operations at once. */
export type Costs = {
  /** The coins that are there, in the smallest unit. */
  amount: number
  /** What these coins were worth when they came. */
  cost: number
  realised: number
  lifetimeCost: number
}

type RateAt = (time: number) => number | undefined
type Replayed = { pairId: string; history: RateHistory | undefined; costs: Costs }

const replays = {
  full: new WeakMap<AccountLike, Replayed>(),
  bare: new WeakMap<AccountLike, Replayed>(),
}

/**
 * Coins come in at the price of their day and leave at the average cost of those that are there.
 * The result is kept until the account or the history of its prices changes.
 */
export function replayCosts(
  account: AccountLike,
  state: CountervaluesState,
  to: Currency,
  withOpening: boolean,
): Costs {
  const pair = { from: getAccountCurrency(account), to }
  const pairId = countervaluePairId(pair)
  const history = state[pairId]?.history
  const kept = replays[withOpening ? 'full' : 'bare']
  const known = kept.get(account)
  if (known?.pairId === pairId && known.history === history) return known.costs

  const movements = movementsOf(account)
  const opening = withOpening ? openingOf(movements, account.balance.toNumber()) : []
  const costs = replay([...opening, ...movements], createRateReader(state, pair))
  kept.set(account, { pairId, history, costs })
  return costs
}

/** Spreads the average cost over what is really there: no list of operations is always complete. */
export function reconcile(costs: Costs, balance: number, rate = 0): Costs {
  // Coins of unknown origin count as neither gained nor lost.
  const cost = costs.amount > 0 ? (costs.cost * balance) / costs.amount : balance * rate
  const added = Math.max(0, cost - costs.cost)
  return { ...costs, amount: balance, cost, lifetimeCost: costs.lifetimeCost + added }
}

function replay(movements: BalanceMovement[], rateAt: RateAt): Costs {
  const costs: Costs = { amount: 0, cost: 0, realised: 0, lifetimeCost: 0 }
  for (const [time, amount] of movements) {
    const rate = rateAt(time)
    if (amount > 0) receive(costs, amount, rate)
    else spend(costs, Math.min(-amount, costs.amount), rate)
  }
  return costs
}

/** Coins without a price then are left out: they take on the average cost of the others. */
function receive(costs: Costs, amount: number, rate: number | undefined): void {
  if (rate === undefined) return
  costs.amount += amount
  costs.cost += amount * rate
  costs.lifetimeCost += amount * rate
}

function spend(costs: Costs, amount: number, rate: number | undefined): void {
  if (amount <= 0) return
  const cost = (costs.cost * amount) / costs.amount
  costs.amount -= amount
  costs.cost -= cost
  if (rate !== undefined) costs.realised += amount * rate - cost
}

/** Oldest first. */
function movementsOf(account: AccountLike): BalanceMovement[] {
  return [...listOlderMovements(account), ...account.operations.map(toMovement).reverse()]
}

/** Some services never list the old operations. What these left was there before the first known one. */
function openingOf(movements: BalanceMovement[], balance: number): BalanceMovement[] {
  const [first] = movements
  const amount = balance - movements.reduce((sum, [, amount]) => sum + amount, 0)
  // Sums of large amounts are off in their last digits.
  const isReal = amount > balance * 1e-9
  return first && isReal ? [[first[0], amount]] : []
}
