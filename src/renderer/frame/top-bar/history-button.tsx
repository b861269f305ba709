import { useLocation, useNavigate } from 'react-router'
import { setCurrentRouteName, track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { TopBarActionButton } from '#design/norva/controls/top-bar-action-button.tsx'
import { Clock } from '#design/norva/icons/icon-set.tsx'
import { DotIndicator } from '#design/norva/media/dot-indicator.tsx'
import { hasUnreadOperationsSelector } from '#renderer/screens/history/history.slice.ts'
import { useReadHistories } from '#renderer/screens/history/rows/use-read-histories.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

const HISTORY = '/history'

export function HistoryButton() {
  const { t } = useTranslation()
  const { pathname, search } = useLocation()
  const navigate = useNavigate()
  const areRead = useReadHistories()
  const hasUnread = useAppSelector(state => areRead && hasUnreadOperationsSelector(state))

  function openHistory() {
    const isThere = pathname === HISTORY
    if (isThere && !search) return
    setCurrentRouteName('topbar')
    void track('button_clicked', { button: 'operation_list', page: pathname })
    void navigate(HISTORY, { replace: isThere })
  }

  const button = (
    <TopBarActionButton
      label="history"
      icon={Clock}
      isInteractive
      cta={t('topBar.history.cta')}
      onClick={openHistory}
    />
  )
  return hasUnread ? (
    <DotIndicator appearance="red" size="lg" aria-label={t('topBar.history.unread')}>
      {button}
    </DotIndicator>
  ) : (
    button
  )
}
