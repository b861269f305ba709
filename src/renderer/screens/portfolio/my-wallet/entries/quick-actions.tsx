import { useLocation } from 'react-router'
import { setCurrentRouteName, track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { TopBarActionButton } from '#design/norva/controls/top-bar-action-button.tsx'
import { Settings } from '#design/norva/icons/icon-set.tsx'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import { MY_WALLET_PAGE, useMyWallet } from '../my-wallet-context.ts'

const SETTINGS = '/settings'

export function QuickActions() {
  const { t } = useTranslation()
  const { pathname } = useLocation()
  const { close } = useMyWallet()
  const goToSettings = useWayTo(SETTINGS)
  if (!goToSettings) return null

  const openSettings = () => {
    void track('button_clicked', { button: 'Settings', page: MY_WALLET_PAGE })
    if (pathname !== SETTINGS) {
      setCurrentRouteName(MY_WALLET_PAGE)
      goToSettings()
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
