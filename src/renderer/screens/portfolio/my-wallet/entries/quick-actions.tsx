import { useLocation, useNavigate } from 'react-router'
import { setCurrentRouteName, track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Settings } from '#design/norva/icons/icon-set.tsx'
import { hasScreen } from '../../../../shell/root/route-table.ts'
import { TopBarActionButton } from '../../../../shell/top-bar/top-bar-action-button.tsx'
import { MY_WALLET_PAGE, useMyWallet } from '../my-wallet-context.ts'

const SETTINGS = '/settings'

export function QuickActions() {
  const { t } = useTranslation()
  const { pathname } = useLocation()
  const navigate = useNavigate()
  const { close } = useMyWallet()
  if (!hasScreen(SETTINGS)) return null

  function openSettings() {
    void track('button_clicked', { button: 'Settings', page: MY_WALLET_PAGE })
    if (pathname !== SETTINGS) {
      setCurrentRouteName(MY_WALLET_PAGE)
      void navigate(SETTINGS)
    }
    close()
  }

  return (
    <TopBarActionButton
      isInteractive
      label="settings"
      icon={Settings}
      tooltip={t('settings.title')}
      onClick={openSettings}
    />
  )
}
