import { useLocation, useNavigate } from 'react-router'
import { setCurrentRouteName } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { TabBar } from '#design/older/choices/tab-bar.tsx'
import { WalletSyncEntryPointView } from '#design/older/choices/wallet-sync-entry-point-view.tsx'
import { PageHeader } from '#design/older/utility-layout/page-header.tsx'
import { developerModeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { SettingsSectionCard } from '../rows/settings-section.tsx'
import { findSettingsPlace, listSettingsTabs } from './settings-tabs.ts'

export default function SettingsPage() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { pathname } = useLocation()
  const isSyncAbove = useFeature('zvwTalisoSyncOptimisation').enabled
  const tabs = listSettingsTabs(useAppSelector(developerModeSelector))
  const { base, index } = findSettingsPlace(pathname, tabs)
  const Tab = tabs[index]?.component

  function open(index: number) {
    const path = `${base}/${tabs[index]?.key}`
    if (path === pathname) return
    setCurrentRouteName('settings tab')
    void navigate(path)
  }

  return (
    <div className="flex flex-col gap-24 select-text">
      <PageHeader title={t('settings.title')} />
      {isSyncAbove && <WalletSyncEntryPointView entryPoint="settings" />}
      <SettingsSectionCard>
        <TabBar
          withId
          separator
          fontSize={14}
          height={46}
          tabs={tabs.map(({ key }) => t(`settings.tabs.${key}`))}
          ids={tabs.map(({ key }) => `settings-${key}`)}
          index={index}
          onIndexChange={open}
        />
        {Tab && <Tab />}
      </SettingsSectionCard>
    </div>
  )
}
