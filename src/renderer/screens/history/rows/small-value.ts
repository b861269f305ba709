import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { type CountervaluesState, calculate, createRateReader } from '#core/countervalues/rates.ts'
import type { Currency } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'

const HIGHEST_THRESHOLD = 0.5

export type SmallValueSettings = {
  countervaluesState: CountervaluesState
  userCounterValueCurrency: Currency
  /** In US dollars, up to half of one. */
  thresholdUsd?: number | undefined
}

/** Whether a payment moved next to nothing. One without a known price did not. */
export function isSmallValueOperation({
  operation,
  account,
  ...settings
}: SmallValueSettings & { operation: Operation; account: AccountLike }): boolean {
  return createSmallValueTest(settings)(operation, account)
}

/** The same for one who asks about many operations. */
export function createSmallValueTest(settings: SmallValueSettings) {
  const { countervaluesState, userCounterValueCurrency: to } = settings
  const threshold = getSmallValueThreshold(settings) ?? 0
  const rateReaders = new Map<Currency, ReturnType<typeof createRateReader>>()

  function rateOf(from: Currency, date: Date): number | undefined {
    let read = rateReaders.get(from)
    if (!read) {
      read = createRateReader(countervaluesState, { from, to })
      rateReaders.set(from, read)
    }
    return read(date.getTime())
  }

  return ({ type, value, date }: Operation, account: AccountLike): boolean => {
    if (type !== 'IN' && type !== 'OUT') return false
    if (value.isZero()) return true
    if (threshold === 0) return false
    const rate = rateOf(getAccountCurrency(account), date)
    return rate !== undefined && value.toNumber() * rate < threshold
  }
}

/** In the smallest unit of the user's currency; nothing without a rate. */
export function getSmallValueThreshold({
  countervaluesState,
  userCounterValueCurrency,
  thresholdUsd = HIGHEST_THRESHOLD,
}: SmallValueSettings): number | undefined {
  const dollar = findFiatCurrency('USD') as Currency
  const dollars = Number.isFinite(thresholdUsd)
    ? Math.min(Math.max(thresholdUsd, 0), HIGHEST_THRESHOLD)
    : 0
  return calculate(countervaluesState, {
    from: dollar,
    to: userCounterValueCurrency,
    value: Math.floor(dollars * 100),
    disableRounding: true,
  })
}
