import { type ReactNode, useEffect, useEffectEvent } from 'react'
import { useLocation } from 'react-router'
import { setDrawer } from '../../../../screens/history/drawer/drawer.ts'
import { type AnalyticsFlowLocation, setTrackingSource } from '../../../analytics/flow-locations.ts'
import { DEVICE_SETUP } from '../../../navigation/device-pages.ts'
import { hasScreen } from '../../../root/route-table.ts'
import { setWalletSyncDrawerVisibility } from '../../../store/actions/wallet-sync-actions.ts'
import { closeAllModals } from '../../../store/modals.slice.ts'
import { hasOnboardedDeviceSelector } from '../../../store/settings/settings-selectors.ts'
import { closeDialog, openDialog } from '../../../store/slices/dialogs.slice.ts'
import { useAppDispatch, useAppSelector } from '../../../store/use-store.ts'

type Props = { location?: AnalyticsFlowLocation | undefined; children: ReactNode }

/**
 * Offers a device to those who have none yet. Everyone may go on during the onboarding, and where
 * there is none.
 */
export function DeviceActionOnboardingGate({ location, children }: Props) {
  const { pathname } = useLocation()
  const hasDevice = useAppSelector(hasOnboardedDeviceSelector)
  const isOpen = hasDevice || !hasScreen(DEVICE_SETUP) || /onboarding|restova/.test(pathname)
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
