import { useState } from 'react'
import { ExchangeFill, Star } from '../icons/icon-set.tsx'
import { Tag } from '../media/tag.tsx'
import { SegmentedControl, SegmentedControlButton } from './segmented-control.tsx'

export function Appearances() {
  const [range, setRange] = useState('day')
  const props = { selectedValue: range, onSelectedChange: setRange }
  const options = ['day', 'week', 'month', 'year'].map(value => (
    <SegmentedControlButton key={value} value={value}>
      {value}
    </SegmentedControlButton>
  ))
  return (
    <div className="flex flex-col gap-16">
      <SegmentedControl aria-label="Range" {...props}>
        {options}
      </SegmentedControl>
      <SegmentedControl aria-label="Range, fitting" tabLayout="fit" {...props}>
        {options}
      </SegmentedControl>
      <SegmentedControl aria-label="Range, plain" appearance="no-background" {...props}>
        {options}
      </SegmentedControl>
      <SegmentedControl aria-label="Range, disabled" disabled {...props}>
        {options}
      </SegmentedControl>
      <SegmentedControl aria-label="With extras" tabLayout="fit" {...props}>
        <SegmentedControlButton value="day" icon={Star}>
          Favourites
        </SegmentedControlButton>
        <SegmentedControlButton
          value="week"
          trailingContent={<Tag size="sm" appearance="gray" label="3" />}
        >
          Counted
        </SegmentedControlButton>
        <SegmentedControlButton value="month" icon={ExchangeFill} disabled>
          Disabled
        </SegmentedControlButton>
      </SegmentedControl>
    </div>
  )
}

const months = Array.from({ length: 12 }, (_, month) =>
  new Date(2024, month).toLocaleString('en', { month: 'long' }),
)

/** More options than there is room for. */
export function Overflowing() {
  const [month, setMonth] = useState('June')
  return (
    <div className="w-400">
      <SegmentedControl
        aria-label="Month"
        tabLayout="fit"
        selectedValue={month}
        onSelectedChange={setMonth}
      >
        {months.map(name => (
          <SegmentedControlButton key={name} value={name}>
            {name}
          </SegmentedControlButton>
        ))}
      </SegmentedControl>
    </div>
  )
}
