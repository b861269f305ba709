import {
  SegmentedControl,
  SegmentedControlButton,
} from '../segmented-control/segmented-control.tsx'
import { hasLine, LineChart, type LineChartProps } from './line-chart.tsx'

const EMPTY_HEIGHT = 240

export type ChartRange<Key extends string = string> = { key: Key; label: string }

export type RangeLineChartProps<Key extends string> = LineChartProps & {
  ranges: readonly ChartRange<Key>[]
  selectedRange: Key
  onRangeChange(range: NoInfer<Key>): void
  /** Names the choice of ranges. */
  rangesLabel: string
  /** In place of a chart without values. */
  emptyText?: string | undefined
}

/** A line chart with the time ranges that it can show. */
export const RangeLineChart = <Key extends string>({
  ranges,
  selectedRange,
  onRangeChange,
  rangesLabel,
  emptyText,
  className,
  ...chart
}: RangeLineChartProps<Key>) => (
  <div className={className}>
    {emptyText && !chart.loading && !chart.series.some(hasLine) ? (
      <p
        className="flex items-center justify-center body-2 text-muted"
        style={{ height: chart.height ?? EMPTY_HEIGHT }}
      >
        {emptyText}
      </p>
    ) : (
      <LineChart {...chart} />
    )}
    <SegmentedControl
      aria-label={rangesLabel}
      appearance="no-background"
      className="mt-12"
      selectedValue={selectedRange}
      onSelectedChange={onRangeChange}
    >
      {ranges.map(({ key, label }) => (
        <SegmentedControlButton key={key} value={key}>
          {label}
        </SegmentedControlButton>
      ))}
    </SegmentedControl>
  </div>
)
