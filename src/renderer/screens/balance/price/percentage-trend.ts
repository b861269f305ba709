import { formatPercent } from '#core/display/number-text.ts'
import type { ValueChange } from '#core/portfolio/value-change.ts'
import {
  discreetModeSelector,
  localeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** A change as text, with a sign for gains. */
export function usePercentageTrend(
  { percentage }: Pick<ValueChange, 'percentage'>,
  useDiscreetMasking = true,
) {
  const isDiscreet = useAppSelector(discreetModeSelector)
  const trend = describeTrend(100 * (percentage ?? 0), useAppSelector(localeSelector))
  return isDiscreet && useDiscreetMasking ? { ...trend, percentageText: '***' } : trend
}

/** What rounds to nothing is no change. */
export function describeTrend(percentPoints: number, locale: string, leastDecimals = 2) {
  const rounded = Number(percentPoints.toFixed(2))
  const variant = rounded === 0 ? 'neutral' : rounded > 0 ? 'positive' : 'negative'
  const percentageText = `${signs[variant]}${formatPercent(Math.abs(rounded), locale, leastDecimals)}`
  return { percentageText, variant } as const
}

const signs = { neutral: '', positive: '+', negative: '-' }

export const trendColors = {
  neutral: 'text-muted',
  positive: 'text-success',
  negative: 'text-error',
}
