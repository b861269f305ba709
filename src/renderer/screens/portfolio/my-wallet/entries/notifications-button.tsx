import { useLocation } from 'react-router'
import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { TopBarActionButton } from '#design/norva/controls/top-bar-action-button.tsx'
import { Bell, BellNotification } from '#design/norva/icons/icon-set.tsx'
import { useUnseenNotificationCount } from '#renderer/engagement/information-centre/announcements/use-unseen-notification-count.ts'
import { openInformationCenter } from '#renderer/shell/store/ui.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { MY_WALLET_PAGE, useMyWallet } from '../my-wallet-context.ts'

/** Opens the information centre. */
export function NotificationsButton() {
  const { t } = useTranslation()
  const { pathname } = useLocation()
  const { close } = useMyWallet()
  const dispatch = useAppDispatch()
  const unseenCount = useUnseenNotificationCount()

  function open() {
    void track('button_clicked', { button: 'Notifications', page: MY_WALLET_PAGE })
    void track('button_clicked2', { button: 'Notification Center', page: pathname })
    dispatch(openInformationCenter())
    close()
  }

  return (
    <TopBarActionButton
      isInteractive
      label="notifications"
      icon={unseenCount > 0 ? BellNotification : Bell}
      tooltip={t('topBar.notificationIndicator.tooltip')}
      onClick={open}
    />
  )
}
