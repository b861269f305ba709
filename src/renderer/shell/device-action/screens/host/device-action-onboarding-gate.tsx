import { type ReactNode, useEffect, useEffectEvent } from 'react'
import { useLocation } from 'react-router'
import {
  type AnalyticsFlowLocation,
  setTrackingSource,
} from '#renderer/shell/analytics/flow-locations.ts'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import { DEVICE_SETUP, FIRMWARE_UPDATE } from '#renderer/shell/routes/device-pages.ts'
import { hasScreen } from '#renderer/shell/routes/route-table.ts'
import { closeDialog, openDialog } from '#renderer/shell/store/dialogs.slice.ts'
import { closeAllModals } from '#renderer/shell/store/modals.slice.ts'
import { hasOnboardedDeviceSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { setWalletSyncDrawerVisibility } from '#renderer/shell/store/wallet-sync-actions.ts'

type Props = { location?: AnalyticsFlowLocation | undefined; children: ReactNode }

/**
 * Offers a device to those who have none yet. Everyone may go on during the onboarding, where there is
 * none, and with a device that needs an update first.
 */
export function DeviceActionOnboardingGate({ location, children }: Props) {
  const { pathname, search } = useLocation()
  const hasDevice = useAppSelector(hasOnboardedDeviceSelector)
  const isOnTheWay = /onboarding|restova/.test(pathname) || pathname + search === FIRMWARE_UPDATE
  const isOpen = hasDevice || !hasScreen(DEVICE_SETUP) || isOnTheWay
  const dispatch = useAppDispatch()

  const offerDevice = useEffectEvent(() => {
    if (location) setTrackingSource(location)
    setDrawer()
    // One that waits for the device would stand there empty.
    dispatch(closeAllModals())
    dispatch(setWalletSyncDrawerVisibility(false))
    dispatch(openDialog('BUY_DEVICE'))
  })
  useEffect(() => {
    if (isOpen) dispatch(closeDialog('BUY_DEVICE'))
    else offerDevice()
  }, [isOpen, dispatch])

  return isOpen && children
}
