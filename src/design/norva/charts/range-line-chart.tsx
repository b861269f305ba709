import {
  SegmentedControl,
  SegmentedControlButton,
} from '../segmented-control/segmented-control.tsx'
import { LineChart, type LineChartProps } from './line-chart.tsx'

export type ChartRange<Key extends string = string> = { key: Key; label: string }

export type RangeLineChartProps<Key extends string> = LineChartProps & {
  ranges: readonly ChartRange<Key>[]
  selectedRange: Key
  onRangeChange(range: NoInfer<Key>): void
  /** Names the choice of ranges. */
  rangesLabel: string
}

/** A line chart with the time ranges that it can show. */
export const RangeLineChart = <Key extends string>({
  ranges,
  selectedRange,
  onRangeChange,
  rangesLabel,
  className,
  ...chart
}: RangeLineChartProps<Key>) => (
  <div className={className}>
    <LineChart {...chart} />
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
