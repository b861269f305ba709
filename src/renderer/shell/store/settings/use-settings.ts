import { useTranslation } from '#core/display/use-translation.ts'
import { PORTFOLIO_RANGES, type PortfolioRange } from '#core/portfolio/portfolio-ranges.ts'
import { useAppDispatch, useAppSelector } from '../use-store.ts'
import { setSelectedTimeRange, updateSettings } from './settings.slice.ts'
import {
  hideEmptyTokenAccountsSelector,
  shouldFilterTokenOpsSelector,
  timeRangeSelector,
} from './settings-selectors.ts'

type Setting<Value> = [value: Value, set: (value: Value) => void]

export function useHideEmptyTokenAccountsSetting(): Setting<boolean> {
  const dispatch = useAppDispatch()
  return [
    useAppSelector(hideEmptyTokenAccountsSelector),
    hideEmptyTokenAccounts => dispatch(updateSettings({ hideEmptyTokenAccounts })),
  ]
}

export function useFilterTokenOperationsZeroAmount(): Setting<boolean> {
  const dispatch = useAppDispatch()
  return [
    useAppSelector(shouldFilterTokenOpsSelector),
    filterTokenOperationsZeroAmount =>
      dispatch(updateSettings({ filterTokenOperationsZeroAmount })),
  ]
}

export type TimeRangeItem = { key: PortfolioRange; label: string }

export function useTimeRangeSetting(): [
  selected: PortfolioRange,
  set: (item: Pick<TimeRangeItem, 'key'>) => void,
  items: TimeRangeItem[],
] {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const ranges = Object.keys(PORTFOLIO_RANGES) as PortfolioRange[]
  return [
    useAppSelector(timeRangeSelector),
    ({ key }) => dispatch(setSelectedTimeRange(key)),
    ranges.map(key => ({ key, label: t(`timeRange.${key}`) })),
  ]
}
