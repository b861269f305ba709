import { useTranslation } from '#core/display/use-translation.ts'
import {
  SegmentedControl,
  SegmentedControlButton,
} from '#design/norva/segmented-control/segmented-control.tsx'
import { marketTabs } from './market-categories.ts'

type Props = { selectedCategory: string; onSelectCategory(category: string): void }

export function MarketCategorySwitcher({ selectedCategory, onSelectCategory }: Props) {
  const { t } = useTranslation()
  return (
    <SegmentedControl
      tabLayout="fit"
      appearance="no-background"
      aria-label={t('market.assets.categories.accessibilityLabel')}
      selectedValue={selectedCategory}
      onSelectedChange={onSelectCategory}
    >
      {marketTabs.map(({ value, labelKey }) => (
        <SegmentedControlButton key={value} value={value}>
          {t(labelKey)}
        </SegmentedControlButton>
      ))}
    </SegmentedControl>
  )
}
