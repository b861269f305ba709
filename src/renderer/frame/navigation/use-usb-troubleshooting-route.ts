import { useEffect, useRef } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { setCurrentRouteName } from '#core/analytics/track.ts'
import { closeUsbTroubleshooting } from '#renderer/shell/store/settings/settings.slice.ts'
import { usbTroubleshootingIndexSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'

const USB_HELP = '/USBTroubleshooting'

/** Brings the user to the USB help while a step of it is set; leaving the page ends the help. */
export function useUsbTroubleshootingRoute(): void {
  const { pathname } = useLocation()
  const navigate = useNavigate()
  const dispatch = useAppDispatch()
  const index = useAppSelector(usbTroubleshootingIndexSelector)
  const lastPath = useRef(pathname)

  useEffect(() => {
    const hasLeft = lastPath.current === USB_HELP
    lastPath.current = pathname
    if (index === null || pathname === USB_HELP) return
    if (hasLeft) {
      dispatch(closeUsbTroubleshooting())
      return
    }
    setCurrentRouteName('USBTroubleshooting')
    lastPath.current = USB_HELP
    void navigate(USB_HELP, { state: { USBTroubleshootingIndex: index } })
  }, [index, pathname, navigate, dispatch])
}
