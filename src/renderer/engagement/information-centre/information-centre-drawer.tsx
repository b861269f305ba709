import { type ReactNode, useEffect } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { TabBar } from '#design/older/choices/tab-bar.tsx'
import { SideDrawer } from '#design/older/drawer/side-drawer.tsx'
import {
  closeInformationCenter,
  informationCenterSelector,
  setInformationCenterTab,
} from '#renderer/shell/store/ui.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { AnnouncementsPanel } from './announcements/announcements-panel.tsx'
import { markNotificationsViewed } from './announcements/unseen-notifications.ts'
import { useUnseenNotificationCount } from './announcements/use-unseen-notification-count.ts'
import { IncidentsPanel, ServiceStatusAllClear } from './incidents-panel.tsx'
import { useServiceStatus } from './service-status/use-service-status.ts'

const tabs = ['announcement', 'status']

/** News from the maker, and how its services are doing. */
export function InformationCenterDrawer() {
  const dispatch = useAppDispatch()
  const { isOpen } = useAppSelector(informationCenterSelector)
  return (
    <SideDrawer
      style={{ background: 'var(--background-canvas-sheet)' }}
      isOpen={isOpen}
      onRequestClose={() => dispatch(closeInformationCenter())}
    >
      <InformationCenter />
    </SideDrawer>
  )
}

function InformationCenter() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const { tabId } = useAppSelector(informationCenterSelector)
  const { incidents, isKnown } = useServiceStatus({ entryPoint: 'notifications' })
  const unseenCount = useUnseenNotificationCount()
  const incidentCount = incidents.length
  const isStatus = tabId === 'status'

  const labels = [
    unseenCount > 0
      ? t('informationCenter.tabs.announcementsUnseen', { unseenCount })
      : t('informationCenter.tabs.announcements'),
    incidentCount > 0
      ? t('informationCenter.tabs.serviceStatusIncidentsOngoing', { incidentCount })
      : t('informationCenter.tabs.serviceStatus'),
  ]
  return (
    <>
      <TabBar
        fullWidth
        separator
        tabs={labels}
        index={isStatus ? 1 : 0}
        onIndexChange={index => dispatch(setInformationCenterTab(tabs[index] ?? 'announcement'))}
      />
      <Panel key={tabId}>
        {!isStatus ? (
          <Announcements />
        ) : incidentCount > 0 ? (
          <IncidentsPanel incidents={incidents} />
        ) : (
          <ServiceStatusAllClear isKnown={isKnown} />
        )}
      </Panel>
    </>
  )
}

const Panel = ({ children }: { children: ReactNode }) => (
  <div className="scrollbar-none min-h-0 grow animate-fade-in overflow-y-auto p-24 duration-200 motion-reduce:animate-none">
    {children}
  </div>
)

/** What was on the screen counts as read once the user turns away from it. */
function Announcements() {
  const dispatch = useAppDispatch()
  useEffect(() => () => void dispatch(markNotificationsViewed()), [dispatch])
  return <AnnouncementsPanel />
}
