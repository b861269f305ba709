import { useDeeplinkOpenListener } from '#renderer/shell/deep-links/use-deeplink-open-listener.ts'
import { useUsbTroubleshootingRoute } from './use-usb-troubleshooting-route.ts'

/** Leads to pages that the user did not choose in the wallet. Mounted once, also while it is locked. */
export function WindowNavigation() {
  useDeeplinkOpenListener()
  useUsbTroubleshootingRoute()
  return null
}
