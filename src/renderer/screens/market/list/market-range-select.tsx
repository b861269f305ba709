import { useTranslation } from '#core/display/use-translation.ts'
import type { MarketRange } from '#core/market/market-api.ts'
import { Select } from '#design/norva/menus/select.tsx'
import { MARKET_LIST_RANGES } from '../market-ranges.ts'

type Props = { value: MarketRange; onChange(range: MarketRange): void }

/** The time over which the list shows how prices have changed. */
export function MarketRangeSelect({ value, onChange }: Props) {
  const { t } = useTranslation()
  return (
    <Select
      aria-label={t('market.range.label')}
      className="w-112 shrink-0"
      items={MARKET_LIST_RANGES.map(range => ({ value: range.value, label: t(range.labelKey) }))}
      value={value}
      onValueChange={chosen => {
        const range = MARKET_LIST_RANGES.find(({ value }) => value === chosen)
        if (range) onChange(range.value)
      }}
    />
  )
}
