import { type ReactNode, useEffect, useEffectEvent } from 'react'
import { useLocation } from 'react-router'
import { setDrawer } from '../../../../screens/history/drawer/drawer.ts'
import { type AnalyticsFlowLocation, setTrackingSource } from '../../../analytics/flow-locations.ts'
import { setWalletSyncDrawerVisibility } from '../../../store/actions/wallet-sync-actions.ts'
import { hasOnboardedDeviceSelector } from '../../../store/settings/settings-selectors.ts'
import { closeDialog, openDialog } from '../../../store/slices/dialogs.slice.ts'
import { useAppDispatch, useAppSelector } from '../../../store/use-store.ts'

type Props = { location?: AnalyticsFlowLocation | undefined; children: ReactNode }

/** Offers a device to those who have none yet. During the onboarding everyone may go on. */
export function DeviceActionOnboardingGate({ location, children }: Props) {
  const { pathname } = useLocation()
  const hasDevice = useAppSelector(hasOnboardedDeviceSelector)
  const isOpen = hasDevice || /onboarding|restova/.test(pathname)
  const dispatch = useAppDispatch()

  const offerDevice = useEffectEvent(() => {
    if (location) setTrackingSource(location)
    setDrawer()
    dispatch(setWalletSyncDrawerVisibility(false))
    dispatch(openDialog('BUY_DEVICE'))
  })
  useEffect(() => {
    if (isOpen) dispatch(closeDialog('BUY_DEVICE'))
    else offerDevice()
  }, [isOpen, dispatch])

  return isOpen && children
}
