import type { ValueChange } from '#core/portfolio/value-change.ts'
import { discreetModeSelector } from '../../../../shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '../../../../shell/store/use-store.ts'

/** A change as text, with a sign for gains. */
export function usePercentageTrend(
  valueChange: Pick<ValueChange, 'percentage'>,
  useDiscreetMasking = true,
) {
  const isDiscreet = useAppSelector(discreetModeSelector)
  const percentage = valueChange.percentage ?? 0
  const variant = percentage === 0 ? 'neutral' : percentage > 0 ? 'positive' : 'negative'
  const sign = percentage > 0 ? '+' : ''
  return {
    percentageText:
      isDiscreet && useDiscreetMasking ? '***' : `${sign}${(100 * percentage).toFixed(2)}%`,
    variant,
  } as const
}
