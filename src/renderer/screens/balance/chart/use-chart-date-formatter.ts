import { useMemo } from 'react'
import { localeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** Writes a moment of a chart: its time within a day, else its day. */
export function useChartDateFormatter(rangeKey: string): (timestamp: number) => string {
  const locale = useAppSelector(localeSelector)
  return useMemo(() => {
    const format = new Intl.DateTimeFormat(
      locale,
      rangeKey === '1d' ? { timeStyle: 'short' } : { dateStyle: 'medium' },
    )
    return timestamp => format.format(timestamp)
  }, [locale, rangeKey])
}
