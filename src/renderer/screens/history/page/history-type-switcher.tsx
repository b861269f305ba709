import { useTranslation } from '#core/display/use-translation.ts'
import {
  SegmentedControl,
  SegmentedControlButton,
} from '#design/norva/segmented-control/segmented-control.tsx'
import type { HistoryTab } from './use-history-tab.ts'

type Props = { selectedTab: HistoryTab; onTabChange(tab: HistoryTab): void }

const tabs: HistoryTab[] = ['crypto', 'card']

export function HistoryTypeSwitcher({ selectedTab, onTabChange }: Props) {
  const { t } = useTranslation()
  return (
    <SegmentedControl
      tabLayout="fit"
      aria-label={t('history.tabs.accessibilityLabel')}
      data-testid="history-type-switcher"
      className="self-center"
      selectedValue={selectedTab}
      onSelectedChange={onTabChange}
    >
      {tabs.map(tab => (
        <SegmentedControlButton
          key={tab}
          value={tab}
          data-testid={`history-tab-${tab}`}
          style={{ minWidth: 200 }}
        >
          {t(`history.tabs.${tab}`)}
        </SegmentedControlButton>
      ))}
    </SegmentedControl>
  )
}
