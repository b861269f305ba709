import { useLocation, useNavigate } from 'react-router'
import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import {
  SegmentedControl,
  SegmentedControlButton,
} from '#design/norva/segmented-control/segmented-control.tsx'
import { swapEventProperties } from '#design/older/banners/swap-route.ts'

const tabs = [
  { path: '/swap', name: 'Swap', title: 'swap.tabs.exchange' },
  { path: '/swap/history', name: 'History', title: 'swap.tabs.history' },
]

export function SwapTabs() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { pathname } = useLocation()
  const active = tabs.find(({ path }) => path === pathname)
  if (!active) return null

  function choose(path: string) {
    const button = tabs.find(tab => tab.path === path)?.name
    void track('button_clicked', { ...swapEventProperties, button, page: 'Page Swap Form' })
    if (path !== pathname) void navigate(path)
  }
  return (
    <SegmentedControl
      aria-label={t('swap.title')}
      tabLayout="fit"
      className="self-start"
      selectedValue={active.path}
      onSelectedChange={choose}
    >
      {tabs.map(({ path, title }) => (
        <SegmentedControlButton key={path} value={path}>
          {t(title)}
        </SegmentedControlButton>
      ))}
    </SegmentedControl>
  )
}
