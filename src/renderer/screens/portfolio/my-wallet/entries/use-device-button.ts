import { useLocation, useNavigate } from 'react-router'
import { setCurrentRouteName, track } from '#core/analytics/track.ts'
import {
  AnalyticsFlowLocation,
  setTrackingSource,
} from '../../../../shell/analytics/flow-locations.ts'
import { getManagerPath } from '../../../../shell/navigation/device-pages.ts'
import { hasCompletedOnboardingSelector } from '../../../../shell/store/settings/settings-selectors.ts'
import { openDialog } from '../../../../shell/store/slices/dialogs.slice.ts'
import { useAppDispatch, useAppSelector } from '../../../../shell/store/use-store.ts'

export const DEVICE_MANAGER = getManagerPath()

/** Leads to the device manager, or offers a device to those who have none. */
export function useDeviceButton({ page, button }: { page: string; button: string }): () => void {
  const { pathname } = useLocation()
  const navigate = useNavigate()
  const dispatch = useAppDispatch()
  const isOnboarded = useAppSelector(hasCompletedOnboardingSelector)
  return () => {
    if (pathname !== DEVICE_MANAGER) {
      setTrackingSource(AnalyticsFlowLocation.managerDashboard)
      setCurrentRouteName(page)
      if (isOnboarded) void navigate(DEVICE_MANAGER)
      else dispatch(openDialog('BUY_DEVICE'))
    }
    void track('button_clicked', { button, page, entry: 'manager' })
  }
}
