import { Track } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { SelectInput } from '#design/older/select/select-input.tsx'
import { useTimeRangeSetting } from '#renderer/shell/store/settings/use-settings.ts'
import { Pills } from './pills.tsx'

/** The range of all charts, where there is little room. */
export function TimeRangeSelect() {
  const { t } = useTranslation()
  const [selected, setRange, items] = useTimeRangeSetting()
  return (
    <SelectInput
      small
      minWidth={90}
      width={120}
      isSearchable={false}
      aria-label={t('graph.range')}
      options={items}
      getOptionValue={({ key }) => key}
      value={items.find(({ key }) => key === selected) ?? items[0]}
      onChange={item => item && setRange(item)}
    />
  )
}

export function TimeRangePills() {
  const [selected, setRange, items] = useTimeRangeSetting()
  return (
    <>
      <Track event="PillsDaysChange" selected={selected} onUpdate />
      <Pills bordered items={items} activeKey={selected} onChange={setRange} />
    </>
  )
}
