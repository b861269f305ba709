import { formatPercent } from '#core/display/number-text.ts'
import { useAppSelector } from '../use-store.ts'
import { localeSelector } from './settings-selectors.ts'

/** Writes percentages as the user's settings want them; see `formatPercent`. */
export function usePercentWriter() {
  const locale = useAppSelector(localeSelector)
  return (percentPoints: number, leastDecimals?: number) =>
    formatPercent(percentPoints, locale, leastDecimals)
}
