import { useLocation } from 'react-router'
import { setCurrentRouteName, track } from '#core/analytics/track.ts'
import {
  AnalyticsFlowLocation,
  setTrackingSource,
} from '#renderer/shell/analytics/flow-locations.ts'
import { getManagerPath } from '#renderer/shell/routes/device-pages.ts'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import { openDialog } from '#renderer/shell/store/dialogs.slice.ts'
import { hasCompletedOnboardingSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'

const DEVICE_MANAGER = getManagerPath()

/** Leads to the device manager, if there is one, or offers a device to those who have none. */
export function useDeviceButton({ page, button }: { page: string; button: string }) {
  const { pathname } = useLocation()
  const openManager = useWayTo(DEVICE_MANAGER)
  const dispatch = useAppDispatch()
  const isOnboarded = useAppSelector(hasCompletedOnboardingSelector)
  if (!openManager) return undefined
  return () => {
    if (pathname !== DEVICE_MANAGER) {
      setTrackingSource(AnalyticsFlowLocation.managerDashboard)
      setCurrentRouteName(page)
      if (isOnboarded) openManager()
      else dispatch(openDialog('BUY_DEVICE'))
    }
    void track('button_clicked', { button, page, entry: 'manager' })
  }
}
