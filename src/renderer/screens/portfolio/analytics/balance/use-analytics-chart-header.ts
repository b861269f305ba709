import { BigNumber } from '#core/amounts/big-number.ts'
import { formatCurrencyUnit, formatCurrencyUnitFragment } from '#core/display/amount-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { computeVariation } from '#renderer/screens/balance/chart/variation.ts'
import {
  discreetModeSelector,
  localeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { AnalyticsPageModel } from '../use-analytics-page.ts'
import type { ScrubSelection } from './analytics-balance-chart.tsx'

export type ChartHeaderInput = {
  page: AnalyticsPageModel
  /** The point of the chart under the pointer. */
  scrubSelection: ScrubSelection | undefined
  firstPrice: number | undefined
}

const scrubbedDates = {
  day: { timeStyle: 'short' },
  // Within these ranges the chart has several points a day.
  week: { dateStyle: 'medium', timeStyle: 'short' },
} as const

export function useAnalyticsChartHeader({ page, scrubSelection, firstPrice }: ChartHeaderInput) {
  const { t } = useTranslation()
  const locale = useAppSelector(localeSelector)
  const isDiscreet = useAppSelector(discreetModeSelector)
  const { balanceInfo, counterValue, selectedTimeRange } = page
  const { totalBalance, isAvailable, valueChange } = balanceInfo
  const unit = counterValue.units[0]

  const variation =
    scrubSelection && firstPrice !== undefined && Number.isFinite(firstPrice)
      ? computeVariation(firstPrice, scrubSelection.balance, { percentageUnit: 'percentPoints' })
      : undefined
  const change = new BigNumber(variation?.variationFiat ?? valueChange.value)
  return {
    isAvailable,
    isDiscreet,
    isScrubbing: scrubSelection !== undefined,
    isLoading: page.isLoading && !scrubSelection,
    balance: scrubSelection?.balance ?? totalBalance,
    formatBalance: (value: number) =>
      formatCurrencyUnitFragment(unit, new BigNumber(value), { locale, showCode: true }),
    percentage: variation?.percentage ?? 100 * (valueChange.percentage ?? 0),
    variationText: isDiscreet
      ? '***'
      : // The arrow beside it says whether it is a gain.
        formatCurrencyUnit(unit, change.abs(), { locale, showCode: true }),
    timeLabel: scrubSelection
      ? new Intl.DateTimeFormat(locale, formatOf(selectedTimeRange)).format(
          scrubSelection.timestamp,
        )
      : t(`timeRange.${selectedTimeRange}`),
  }
}

function formatOf(range: string): Intl.DateTimeFormatOptions {
  return scrubbedDates[range as keyof typeof scrubbedDates] ?? { dateStyle: 'medium' }
}
