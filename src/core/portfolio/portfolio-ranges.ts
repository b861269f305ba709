import { balanceHistoryRanges } from '#core/accounts/balance-history-cache.ts'
import type { AccountLike } from '#core/model/account.ts'

/** The ranges of the settings, and their keys in charts. */
export const PORTFOLIO_RANGES = {
  day: '1d',
  week: '1w',
  month: '1m',
  year: '1y',
  all: 'all',
} as const

export type PortfolioRange = keyof typeof PORTFOLIO_RANGES

/** Charts also know ranges that the settings lack. */
export function rangeOfChartKey(key: string): PortfolioRange | undefined {
  const ranges = Object.keys(PORTFOLIO_RANGES) as PortfolioRange[]
  return ranges.find(range => PORTFOLIO_RANGES[range] === key)
}

export type Step = keyof typeof balanceHistoryRanges

/** Whole steps back from now, and now itself as the last date. */
export type RangeDates = { step: Step; dates: readonly Date[] }

const spans: Record<Exclude<PortfolioRange, 'all'>, { step: Step; steps: number }> = {
  day: { step: 'HOUR', steps: 24 },
  week: { step: 'HOUR', steps: 7 * 24 },
  month: { step: 'DAY', steps: 30 },
  year: { step: 'DAY', steps: 365 },
}

/** Within a minute the same dates, so that equal histories stay the same objects. */
export function datesOfRange(range: PortfolioRange, accounts: readonly AccountLike[]): RangeDates {
  const now = Date.now()
  const { step, steps } = range === 'all' ? wholeLife(accounts, now) : spans[range]
  const key = `${step} ${steps}`
  const minute = Math.floor(now / MINUTE)
  if (kept.minute !== minute) kept = { minute, dates: new Map() }
  const dates = kept.dates.get(key) ?? datesUntil(now, step, steps)
  kept.dates.set(key, dates)
  return { step, dates }
}

const MINUTE = 60_000
let kept = { minute: 0, dates: new Map<string, Date[]>() }

function datesUntil(now: number, step: Step, steps: number): Date[] {
  const { increment } = balanceHistoryRanges[step]
  const latest = Math.floor(now / increment) * increment
  const wholeSteps = Array.from(
    { length: steps + 1 },
    (_, index) => new Date(latest - (steps - index) * increment),
  )
  return [...wholeSteps, new Date(now)]
}

/** From the first account on, with the finest step that the balance histories reach back with. */
function wholeLife(accounts: readonly AccountLike[], now: number): { step: Step; steps: number } {
  const oldest = accounts.reduce((date, { creationDate }) => Math.min(date, +creationDate), now)
  const stepsOf = (step: Step) => Math.ceil((now - oldest) / balanceHistoryRanges[step].increment)
  const step =
    (['HOUR', 'DAY'] as const).find(
      finer => stepsOf(finer) < balanceHistoryRanges[finer].maxPoints,
    ) ?? 'WEEK'
  return { step, steps: Math.max(1, stepsOf(step)) }
}
